import { pictureSize } from '@/platform/mediaInfo';
import { type PageAnswer, readPageHead, readRedirect } from '@/platform/webPage';
import { withAbortAndTimeout } from '../api/withAbortAndTimeout';
import { parsePageMeta } from './parsePageMeta';
import { previewAddress } from './previewAddress';

const TIMEOUT_MS = 10_000;
const REDIRECT_TIMEOUT_MS = 2000;
const PICTURE_SIZE_TIMEOUT_MS = 4000;
const MAX_REDIRECTS = 5;

type Size = { width: number; height: number };
export type PreviewedPage = { title: string; description: string; picture: ({ uri: string } & Size) | null };

/** Follows redirects itself, since each address must be checked by `previewAddress` before it is requested. */
async function follow(first: string | null, request: (address: string) => Promise<PageAnswer>) {
  let address = first;
  for (let redirects = 0; address && redirects <= MAX_REDIRECTS; redirects++) {
    const answer = await request(address);
    if (!answer || 'html' in answer) return { address, html: answer?.html };
    address = previewAddress(answer.redirect, address);
  }
  return null;
}

/** Null if the promise rejects or takes too long. */
const nullAfter = <Result>(timeoutMs: number, promise: Promise<Result>) =>
  new Promise<Result | null>((resolve) => {
    const timer = setTimeout(() => resolve(null), timeoutMs);
    void promise.then(resolve, () => resolve(null)).finally(() => clearTimeout(timer));
  });

/**
 * Loads the title, description and picture of a page. Null if it has no title or its address isn't allowed. Rejects if
 * the page can't be loaded in time.
 */
export const loadPreview = (link: string, signal?: AbortSignal) =>
  withAbortAndTimeout(
    { signal, timeoutMs: TIMEOUT_MS, isExternal: true },
    async (signalWithTimeout): Promise<PreviewedPage | null> => {
      const page = await follow(previewAddress(link), (address) => readPageHead(address, signalWithTimeout));
      const { title, description, width, height, picture } = parsePageMeta(page?.html ?? '');
      if (!page || !title) return null;

      // The image library would follow redirects to any address, so they are checked here. If the server doesn't answer
      // soon, the picture is shown unchecked.
      const found = await follow(picture && previewAddress(picture, page.address), (address) =>
        nullAfter(REDIRECT_TIMEOUT_MS, readRedirect(address, signalWithTimeout)),
      );
      if (!found) return { title, description, picture: null };
      const isMeasured = width > 0 && height > 0;
      const size = isMeasured
        ? { width, height }
        : await nullAfter(PICTURE_SIZE_TIMEOUT_MS, pictureSize(found.address));
      return { title, description, picture: size && { uri: found.address, ...size } };
    },
  );

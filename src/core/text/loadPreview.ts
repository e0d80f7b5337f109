import { pictureSize } from '@/platform/mediaInfo';
import { type PageAnswer, readPageHead, readRedirect } from '@/platform/webPage';
import { withAbortAndTimeout } from '../api/withAbortAndTimeout';
import { pageFacts } from './pageFacts';
import { previewAddress } from './previewAddress';

const LONGEST_WAIT_MS = 10_000;
const MOST_REDIRECTS = 5;

type Size = { width: number; height: number };
export type PreviewedPage = { title: string; description: string; picture: ({ uri: string } & Size) | null };

/** To where an address leads in the end. Every one on the way is judged before it is asked. */
async function follow(first: string | null, ask: (address: string) => Promise<PageAnswer>) {
  let address = first;
  for (let redirects = 0; address && redirects <= MOST_REDIRECTS; redirects++) {
    const answer = await ask(address);
    if (!answer || 'html' in answer) return { address, html: answer?.html };
    address = previewAddress(answer.redirect, address);
  }
  return null;
}

/** Null for what is slow or broken. */
const inPatience = <Result>(found: Promise<Result>, patienceMs: number) =>
  new Promise<Result | null>((resolve) => {
    const patience = setTimeout(() => resolve(null), patienceMs);
    void found.then(resolve, () => resolve(null)).finally(() => clearTimeout(patience));
  });

/** Null for a page that has no title or may not be asked; rejects when it can't be reached in time. */
export const loadPreview = (link: string, signal?: AbortSignal) =>
  withAbortAndTimeout({ signal, timeoutMs: LONGEST_WAIT_MS }, async (limited): Promise<PreviewedPage | null> => {
    const page = await follow(previewAddress(link), (address) => readPageHead(address, limited));
    const { title, description, width, height, picture } = pageFacts(page?.html ?? '');
    if (!page || !title) return null;

    // The picture's loader would follow any redirect. What doesn't tell of one soon is left to it.
    const there = await follow(picture && previewAddress(picture, page.address), (address) =>
      inPatience(readRedirect(address, limited), LONGEST_WAIT_MS / 5),
    );
    if (!there) return { title, description, picture: null };
    const isMeasured = width > 0 && height > 0;
    const size = isMeasured ? { width, height } : await inPatience(pictureSize(there.address), LONGEST_WAIT_MS / 2.5);
    return { title, description, picture: size && { uri: there.address, ...size } };
  });

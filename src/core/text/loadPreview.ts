import { pictureSize } from '@/platform/mediaInfo';
import { readPageHead } from '@/platform/webPage';
import { within } from '../api/within';
import { pageFacts } from './pageFacts';
import { previewAddress } from './previewAddress';

const LONGEST_WAIT_MS = 10_000;
const MOST_REDIRECTS = 5;

type Size = { width: number; height: number };
export type PreviewedPage = { title: string; description: string; picture: ({ uri: string } & Size) | null };

/** Every address on the way is judged before it is asked. */
async function follow(link: string, signal: AbortSignal) {
  let address = previewAddress(link);
  for (let redirects = 0; address && redirects <= MOST_REDIRECTS; redirects++) {
    const answer = await readPageHead(address, signal);
    if (!answer) break;
    if ('html' in answer) return { address, ...pageFacts(answer.html) };
    address = previewAddress(answer.redirect, address);
  }
  return null;
}

/** A picture that is slow or broken is left out, not its card. */
const measure = (uri: string) =>
  new Promise<Size | null>((resolve) => {
    const patience = setTimeout(() => resolve(null), LONGEST_WAIT_MS / 2);
    void pictureSize(uri)
      .then(resolve, () => resolve(null))
      .finally(() => clearTimeout(patience));
  });

/** Null for a page that has no title or may not be asked; rejects when it can't be reached in time. */
export const loadPreview = (link: string, signal?: AbortSignal) =>
  within({ signal, timeoutMs: LONGEST_WAIT_MS }, async (limited): Promise<PreviewedPage | null> => {
    const page = await follow(link, limited);
    if (!page?.title) return null;
    const { title, description, width, height } = page;
    const uri = page.picture && previewAddress(page.picture, page.address);
    if (!uri) return { title, description, picture: null };
    const size = width > 0 && height > 0 ? { width, height } : await measure(uri);
    return { title, description, picture: size && { uri, ...size } };
  });

// Uses Expo's fetch: React Native's always follows redirects, and can't stream a body.
import { fetch } from 'expo/fetch';

const MAX_BYTES = 512 * 1024;

export type PageAnswer = { html: string } | { redirect: string } | null;

/** Pages in an encoding that the phone doesn't know are read as UTF-8. */
function decoderFor(contentType: string): TextDecoder {
  try {
    return new TextDecoder(/charset="?([\w-]+)/i.exec(contentType)?.[1]);
  } catch {
    return new TextDecoder();
  }
}

/** One request, without cookies. */
async function sendRequest(
  address: string,
  request: { method?: 'HEAD'; headers?: { accept: string }; signal: AbortSignal },
) {
  // A browser's fetch fails if it is called as a method of the module.
  const response = await fetch.call(globalThis, address, { ...request, credentials: 'omit', redirect: 'manual' });
  const hasMoved = response.status >= 300 && response.status < 400;
  return { response, redirect: hasMoved ? response.headers.get('location') : null };
}

async function readHead(address: string, signal: AbortSignal): Promise<PageAnswer> {
  const { response, redirect } = await sendRequest(address, { headers: { accept: 'text/html' }, signal });
  if (redirect) return { redirect };
  const contentType = response.headers.get('content-type') ?? '';
  if (!response.ok || !/html/i.test(contentType) || !response.body) return null;

  const reader = response.body.getReader();
  const decoder = decoderFor(contentType);
  let html = '';
  for (let remaining = MAX_BYTES; remaining > 0;) {
    const { done, value } = await reader.read();
    if (done) break;
    const more = decoder.decode(value.subarray(0, remaining), { stream: true });
    html += more;
    remaining -= value.length;
    // Searching all of `html` each time would be slow. If the tag is split between two parts, reading just goes on.
    if (/<\/head>/i.test(more)) break;
  }
  return { html };
}

/** The target of a redirect, without loading the body. Browsers don't reveal it. */
export async function readRedirect(address: string, signal: AbortSignal): Promise<PageAnswer> {
  const { redirect } = await sendRequest(address, { method: 'HEAD', signal });
  return redirect === null ? null : { redirect };
}

/**
 * Loads a page up to the end of its `<head>`, or returns the target of a redirect. Null if it isn't an HTML page.
 * Browsers don't reveal the target of a redirect.
 */
export async function readPageHead(address: string, signal: AbortSignal): Promise<PageAnswer> {
  const download = new AbortController();
  const abort = () => download.abort();
  if (signal.aborted) abort();
  signal.addEventListener('abort', abort);
  try {
    return await readHead(address, download.signal);
  } finally {
    signal.removeEventListener('abort', abort);
    abort(); // otherwise the rest of the body would be downloaded too
  }
}

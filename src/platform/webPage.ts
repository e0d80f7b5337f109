// React Native's own fetch follows every redirect unasked and hands a body over only when it has all of it. Expo's
// does neither.
import { fetch } from 'expo/fetch';

const MOST_BYTES = 512 * 1024;

export type PageAnswer = { html: string } | { redirect: string } | null;

/** A phone's own decoder knows UTF-8 alone. */
function decoderFor(contentType: string): (bytes: Uint8Array) => string {
  if (/iso-8859-1|windows-1252/i.test(contentType))
    return (bytes) => Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
  const utf8 = new TextDecoder();
  return (bytes) => utf8.decode(bytes, { stream: true });
}

/** One request, without cookies. */
async function ask(address: string, request: { method?: 'HEAD'; headers?: { accept: string }; signal: AbortSignal }) {
  // A browser's refuses to be called as a part of its module.
  const response = await fetch.call(globalThis, address, { ...request, credentials: 'omit', redirect: 'manual' });
  const hasMoved = response.status >= 300 && response.status < 400;
  return { response, redirect: hasMoved ? response.headers.get('location') : null };
}

async function read(address: string, signal: AbortSignal): Promise<PageAnswer> {
  const { response, redirect } = await ask(address, { headers: { accept: 'text/html' }, signal });
  if (redirect) return { redirect };
  const contentType = response.headers.get('content-type') ?? '';
  if (!response.ok || !/html/i.test(contentType) || !response.body) return null;

  const reader = response.body.getReader();
  const decode = decoderFor(contentType);
  let html = '';
  for (let room = MOST_BYTES; room > 0;) {
    const { done, value } = await reader.read();
    if (done) break;
    const more = decode(value.subarray(0, room));
    html += more;
    room -= value.length;
    if (/<\/head>/i.test(more)) break;
  }
  return { html };
}

/** Where a file has moved to, if so; nothing of it is loaded. A browser doesn't tell. */
export async function readRedirect(address: string, signal: AbortSignal): Promise<PageAnswer> {
  const { redirect } = await ask(address, { method: 'HEAD', signal });
  return redirect === null ? null : { redirect };
}

/**
 * The beginning of a page, up to the end of its head, or where it has moved to; null for what is no page. A browser
 * doesn't tell where a redirect leads.
 */
export async function readPageHead(address: string, signal: AbortSignal): Promise<PageAnswer> {
  const download = new AbortController();
  const end = () => download.abort();
  if (signal.aborted) end();
  signal.addEventListener('abort', end);
  try {
    return await read(address, download.signal);
  } finally {
    signal.removeEventListener('abort', end);
    end(); // or the rest of the body would go on arriving
  }
}

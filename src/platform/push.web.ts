import type { Push } from './push';
import { settings } from './settings';
import type { Unsubscribe } from './unsubscribe';
import { showNotice } from './web/browserDialogs';

export type { Push } from './push';

// Browsers don't receive the app's pushes. Instead, the page polls the push service of the local back end.

type StoredPush = { title?: string | null; body?: string | null; data?: { url?: string | null } | null };

const tokenKey = 'push:token';
const tapped = new Set<(push: Push) => void>();
const received = new Set<(push: Push) => void>();
let timer: ReturnType<typeof setInterval> | undefined;
let receivedCount: number | undefined;
let isSeen: (push: Push) => boolean = () => false;

export function showPushesUnless(isSeenNow: typeof isSeen): void {
  isSeen = isSeenNow;
}

export function unregisterPush(): void {}

export async function preparePushChannel(): Promise<void> {}

export async function registerPush(): Promise<string | null> {
  let token = localStorage.getItem(tokenKey);
  if (!token) {
    token = `browser-${Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
      byte.toString(16).padStart(2, '0'),
    ).join('')}`;
    localStorage.setItem(tokenKey, token);
  }
  return token;
}

export async function pushTappedAtStart(): Promise<Push | null> {
  return null;
}

export const onPushTapped = (listener: (push: Push) => void): Unsubscribe => listen(tapped, listener);

export const onPushReceived = (listener: (push: Push) => void): Unsubscribe => listen(received, listener);

function listen(listeners: typeof tapped, listener: (push: Push) => void): Unsubscribe {
  listeners.add(listener);
  if (timer === undefined) {
    timer = setInterval(poll, 5000);
    poll();
  }
  return () => {
    listeners.delete(listener);
    if (tapped.size + received.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}

/** The service returns all pushes in order of arrival. Those that arrived before the page was opened are not shown. */
async function poll(): Promise<void> {
  try {
    const token = await registerPush();
    const response = await fetch(`${settings.outside.push}?to=${encodeURIComponent(token ?? '')}`, {
      signal: AbortSignal.timeout(30_000),
    });
    const pushes: StoredPush[] = await response.json();
    const newPushes = pushes.slice(receivedCount ?? pushes.length); // none at the first poll
    receivedCount = pushes.length;
    newPushes.forEach(present);
  } catch {
    // The next poll tries again.
  }
}

function present({ title, body, data }: StoredPush): void {
  const push = { url: data?.url || null };
  received.forEach((listener) => listener(push));
  if (isSeen(push)) return;
  showNotice({
    title: title ?? undefined,
    text: body ?? undefined,
    place: 'top',
    seconds: 8,
    onPress: () => tapped.forEach((listener) => listener(push)),
  });
}

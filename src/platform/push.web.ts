import type { Push } from './push';
import type { Unsubscribe } from './unsubscribe';
import { settings } from './settings';
import { showNotice } from './web/page';

export type { Push } from './push';

// A browser has no push service of its own: the page asks the local one which pushes it keeps for this browser.

type KeptPush = { title?: string | null; body?: string | null; data?: { url?: string | null } | null };

const tokenKey = 'push:token';
const tapped = new Set<(push: Push) => void>();
const received = new Set<(push: Push) => void>();
let timer: ReturnType<typeof setInterval> | undefined;
let known: number | undefined;
let isSeen: (push: Push) => boolean = () => false;

export function presentPushes(isSeenNow: typeof isSeen): void {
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
    timer = setInterval(ask, 5000);
    ask();
  }
  return () => {
    listeners.delete(listener);
    if (tapped.size + received.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}

/** The service keeps every push in the order of arrival. What lay there before this page began is not shown again. */
async function ask(): Promise<void> {
  try {
    const token = await registerPush();
    const response = await fetch(`${settings.outside.push}?to=${encodeURIComponent(token ?? '')}`, {
      signal: AbortSignal.timeout(30_000),
    });
    const pushes: KeptPush[] = await response.json();
    const before = Math.min(known ?? pushes.length, pushes.length);
    known = pushes.length;
    pushes.slice(before).forEach(present);
  } catch {
    // asked again in a moment
  }
}

function present({ title, body, data }: KeptPush): void {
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

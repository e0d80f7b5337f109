import { openable } from './openable';
import type { Unsubscribe } from './unsubscribe';
import { showNotice } from './web/browserDialogs';

/** The page's own address. */
export async function launchUrl(): Promise<string | null> {
  return window.location.href;
}

/** A web page receives no further links. */
export function onUrl(_listener: (url: string) => void): Unsubscribe {
  return () => {};
}

export async function openUrl(url: string): Promise<void> {
  const address = openable(url);
  if (address.startsWith('tel:'))
    showNotice({ title: 'Phone', text: decodeURIComponent(address.slice('tel:'.length)) });
  else window.open(address, address.startsWith('mailto:') ? '_self' : '_blank', 'noopener');
}

export async function openInApp(url: string): Promise<void> {
  window.open(openable(url, ['http:', 'https:']), '_blank', 'noopener');
}

export async function openAppSettings(): Promise<void> {
  showNotice({ text: 'Settings of the phone' });
}

import { settings } from '@/platform/settings';
import { LOOSE_LINK } from './linkPatterns';

/** A host name, but no IP address in any notation, since the last part must start with a letter. */
const HOST_NAME = /^(?:[a-z\d_-]{1,63}\.)+[a-z][a-z\d-]{1,62}$/;
const PRIVATE_ENDING = /\.(?:localhost|localdomain|local|internal|intranet|private|lan|home|corp|box|arpa)$/;

function parsed(address: string, base?: string): URL | null {
  try {
    return new URL(address, base);
  } catch {
    return null;
  }
}

/**
 * Returns the address if the app may load it automatically, or else null. A link in an opinion must not make the phone
 * send requests to the local network, such as to the router. Only the host name is checked, not its IP address.
 */
export function previewAddress(address: string, base?: string): string | null {
  const url = parsed(address, base);
  if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password) return null;
  const isOwnSite = [settings.WEB_URL, settings.WEB_APP_URL].some((own) => parsed(own)?.origin === url.origin);
  const host = url.hostname.toLowerCase();
  const isPublic = host.length <= 253 && HOST_NAME.test(host) && !PRIVATE_ENDING.test(host);
  return isOwnSite || isPublic ? url.href : null;
}

/** The first link in a text, or null if `previewAddress` doesn't allow it. */
export function firstAddress(text: string): string | null {
  const link = text.match(LOOSE_LINK)?.[0];
  return link ? previewAddress(link.replace(/^www\./i, 'https://$&')) : null;
}

/** The host of an address that `previewAddress` has returned. */
export const hostOf = (address: string) => address.split('/')[2]!;

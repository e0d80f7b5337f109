import { settings } from '@/platform/settings';
import { LOOSE_LINK } from './marks';

/** No number passes, however it is spelt: the last label of a name begins with a letter. */
const NAME = /^(?:[a-z\d_-]{1,63}\.)+[a-z][a-z\d-]{1,62}$/;
const PRIVATE_ENDING = /\.(?:localhost|localdomain|local|internal|intranet|private|lan|home|corp|box|arpa)$/;

function parsed(address: string, base?: string): URL | null {
  try {
    return new URL(address, base);
  } catch {
    return null;
  }
}

/**
 * The address as it may be asked without the user's doing, else null: a stranger's caption must not make the phone call
 * the router or itself. Only the name is judged; what it resolves to is not known here.
 */
export function previewAddress(address: string, base?: string): string | null {
  const url = parsed(address, base);
  if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password) return null;
  const isOurs = [settings.WEB_URL, settings.WEB_APP_URL].some((ours) => parsed(ours)?.origin === url.origin);
  const host = url.hostname.toLowerCase();
  const isPublic = host.length <= 253 && NAME.test(host) && !PRIVATE_ENDING.test(host);
  return isOurs || isPublic ? url.href : null;
}

/** The first link of a text, if it may be asked. */
export function firstAddress(text: string): string | null {
  const link = text.match(LOOSE_LINK)?.[0];
  return link ? previewAddress(link.replace(/^www\./i, 'https://$&')) : null;
}

/** Of an address that `previewAddress` has let through. */
export const hostOf = (address: string) => address.split('/')[2]!;

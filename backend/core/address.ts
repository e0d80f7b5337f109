import { flagAsSent } from './flags';

// An address in an answer begins with the host that the request came to, which no stored row can know.
// Rows hold `local://media/a.jpg`; the host is put in when the answer is written.
const MARK = 'local://';

export function localAddress(path: string): string {
  return MARK + path;
}

/** The value as JSON, its local addresses built on `base` (`http://host:port`). */
export function toJson(value: unknown, base: string): string {
  return JSON.stringify(value, function (this: object, name, item: unknown) {
    return typeof item === 'string' ? withHost(item, base) : flagAsSent(this, name, item);
  });
}

/** The same for a text; seeded ones hold addresses among their words. */
export function withHost(text: string, base: string): string {
  return text.replaceAll(MARK, `${base}/`);
}

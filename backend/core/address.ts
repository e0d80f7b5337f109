import { flagAsSent } from './flags';

// Rows store addresses of files as `local://media/a.jpg`. Answers contain the host that the request used.
const LOCAL = 'local://';

export function localAddress(path: string): string {
  return LOCAL + path;
}

/** The JSON of an answer, with `base` (`http://host:port`) in its local addresses and flags from `flagAsSent`. */
export function toJson(value: unknown, base: string): string {
  return JSON.stringify(value, function (this: object, name, item: unknown) {
    return typeof item === 'string' ? withHost(item, base) : flagAsSent(this, name, item);
  });
}

/** Replaces the local addresses in a text. */
export function withHost(text: string, base: string): string {
  return text.replaceAll(LOCAL, `${base}/`);
}

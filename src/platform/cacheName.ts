import { isRemote } from './isRemote';

const longestName = 255; // bytes, in every file system of a phone

/** The name that the copy of a remote file bears: the last segment of its address. Null when no file can bear it. */
export function cacheName(address: string): string | null {
  const segment = address.slice(address.lastIndexOf('/') + 1);
  return decodedName(segment) === null ? null : segment;
}

/** The name as the file system writes it; null for an address of which no copy is kept. */
export function copyName(address: string): string | null {
  return isRemote(address) ? decodedName(address.slice(address.lastIndexOf('/') + 1)) : null;
}

function decodedName(segment: string): string | null {
  let name: string;
  try {
    name = decodeURIComponent(segment);
  } catch {
    return null;
  }
  return isFileName(name) ? name : null;
}

/** One that resolves to a path would put the file somewhere else. */
export function isFileName(name: string): boolean {
  if (!name || name === '.' || name === '..' || /[/\\\u0000-\u001f]/.test(name)) return false;
  return encodeURIComponent(name).replace(/%../g, '_').length <= longestName;
}

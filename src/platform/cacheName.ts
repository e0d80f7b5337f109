import { isRemote } from './isRemote';

const MAX_NAME_BYTES = 255; // in the file systems of phones

/** The file name of a remote file's copy: the last segment of its address. Null if it isn't a valid file name. */
export function cacheName(address: string): string | null {
  const segment = address.slice(address.lastIndexOf('/') + 1);
  return decodedName(segment) === null ? null : segment;
}

/** The decoded file name. Null if no copy is stored for this address. */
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

/** Refuses names that are paths: they would put the file into another folder. */
export function isFileName(name: string): boolean {
  if (!name || name === '.' || name === '..' || /[/\\\u0000-\u001f]/.test(name)) return false;
  return encodeURIComponent(name).replace(/%../g, '_').length <= MAX_NAME_BYTES;
}

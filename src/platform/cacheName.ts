import { isRemote } from './isRemote';

const MAX_NAME_BYTES = 255; // in the file systems of phones

const lastSegment = (address: string) => address.slice(address.lastIndexOf('/') + 1);

/** The last segment of an address as it stands, such as "My%20file.pdf". Null if it isn't a valid file name. */
export function cacheName(address: string): string | null {
  const segment = lastSegment(address);
  return decodedName(segment) === null ? null : segment;
}

/** The name of a remote file's copy on the phone, such as "My file.pdf". Null if this address can't have a copy. */
export function copyName(address: string): string | null {
  return isRemote(address) ? decodedName(lastSegment(address)) : null;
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
  const bytes = encodeURIComponent(name).replace(/%../g, '_').length; // in UTF-8
  return bytes <= MAX_NAME_BYTES;
}

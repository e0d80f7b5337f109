import { isRemote } from './isRemote';

const MAX_NAME_BYTES = 255; // in the file systems of phones

/**
 * The name of a remote file's copy on the phone: "My file.pdf" for "https://host/My%20file.pdf". Null if the address
 * can't have a copy.
 */
export function copyName(address: string): string | null {
  if (!isRemote(address)) return null;
  const lastSegment = address.slice(address.lastIndexOf('/') + 1);
  try {
    const name = decodeURIComponent(lastSegment);
    return isFileName(name) ? name : null;
  } catch {
    return null; // invalid encoding, such as "%ZZ"
  }
}

/** Refuses names that are paths: they would put the file into another folder. */
export function isFileName(name: string): boolean {
  if (!name || name === '.' || name === '..' || /[/\\\u0000-\u001f]/.test(name)) return false;
  const bytes = encodeURIComponent(name).replace(/%../g, '_').length; // in UTF-8
  return bytes <= MAX_NAME_BYTES;
}

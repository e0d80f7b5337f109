/** True for a file on a server. Check the start of the address: local files in a browser begin with "blob:http". */
export function isRemote(uri: string): boolean {
  return /^https?:\/\//i.test(uri);
}

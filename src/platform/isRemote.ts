/** Whether a file lies on a server. Never ask for "http" within the address: a browser's own files begin with "blob:http". */
export function isRemote(uri: string): boolean {
  return /^https?:\/\//i.test(uri);
}

/** Pickers and compressors also tell bare paths and "file:/path"; a phone sends only what has a whole address. */
export const toFileUri = (uri: string) => uri.replace(/^(file:)?\/+/, 'file:///');

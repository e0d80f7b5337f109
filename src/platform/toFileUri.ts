/** Pickers and compressors may return a plain path or "file:/path". Uploads need a complete "file://" address. */
export const toFileUri = (uri: string) => uri.replace(/^(file:)?\/+/, 'file:///');

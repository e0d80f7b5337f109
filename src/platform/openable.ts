const EXTERNAL_SCHEMES = ['http:', 'https:', 'mailto:', 'tel:'];

/** Returns an address that is safe to open, and throws for all others: it may come from another user. */
export function openable(address: string, schemes = EXTERNAL_SCHEMES): string {
  const scheme = /^\s*([a-z][a-z0-9+.-]*:)/i.exec(address)?.[1]?.toLowerCase();
  if (!scheme || !schemes.includes(scheme)) throw new Error('This address is not opened.');
  const trimmed = address.trim();
  // Encode the "#" of codes such as *133#, or it would start a fragment.
  return scheme === 'tel:' ? scheme + encodeURI(decoded(trimmed.slice(scheme.length))).replaceAll('#', '%23') : trimmed;
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

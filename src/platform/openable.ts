const outside = ['http:', 'https:', 'mailto:', 'tel:'];

/** Gives back an address that may be handed to the system, and throws for every other: it may come from anyone. */
export function openable(address: string, schemes = outside): string {
  const scheme = /^\s*([a-z][a-z0-9+.-]*:)/i.exec(address)?.[1]?.toLowerCase();
  if (!scheme || !schemes.includes(scheme)) throw new Error('This address is not opened.');
  const trimmed = address.trim();
  // A code such as *133# would end at its "#".
  return scheme === 'tel:' ? scheme + encodeURI(decoded(trimmed.slice(scheme.length))).replaceAll('#', '%23') : trimmed;
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

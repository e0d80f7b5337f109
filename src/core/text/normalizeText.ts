/**
 * Normalizes a text, to compare the sent text with the one that the server returns. Sending changes line breaks, the
 * server trims the text, and an empty text may be returned as "null".
 */
export const normalizeText = (text: string | null | undefined) =>
  text === 'null' ? '' : (text ?? '').replace(/\s+/g, ' ').trim();

/**
 * To know a text again that has been to the back end: a form changes its line ends, blanks around it are trimmed, and
 * an empty one may come back as `null`.
 */
export const comparable = (text: string | null | undefined) =>
  text === 'null' ? '' : (text ?? '').replace(/\s+/g, ' ').trim();

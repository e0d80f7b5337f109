/** Without case and accents: who types "cote" means "Côte". */
const plain = (text: string) =>
  text
    .trim()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** Whether a text holds what is typed to find it. */
export const isWithin = (text: string, typed: string) => plain(text).includes(plain(typed));

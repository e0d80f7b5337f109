const characters = new Map(
  Object.entries({
    amp: '&',
    lt: '<',
    gt: '>',
    quot: '"',
    apos: "'",
    nbsp: '\u00a0',
    laquo: '«',
    raquo: '»',
    lsquo: '‘',
    rsquo: '’',
    ldquo: '“',
    rdquo: '”',
    ndash: '–',
    mdash: '—',
    hellip: '…',
    middot: '·',
    bull: '•',
    euro: '€',
    copy: '©',
    reg: '®',
    deg: '°',
    oelig: 'œ',
    szlig: 'ß',
  }),
);

/** `&eacute;` is the letter "e" with one of these accents. */
const accents = new Map(
  Object.entries({ grave: '\u0300', acute: '\u0301', circ: '\u0302', tilde: '\u0303', uml: '\u0308', cedil: '\u0327' }),
);

function characterOf(name: string): string | undefined {
  if (name.startsWith('#')) {
    const code = Number(`0${name.slice(1)}`); // 039 or 0x27
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : undefined;
  }
  const accent = accents.get(name.slice(1));
  return accent ? `${name[0]}${accent}`.normalize() : characters.get(name);
}

/** Decodes numeric HTML entities and common named ones. Other entities stay as they are. */
export const decodeEntities = (text: string) =>
  text.replace(/&(#\d{1,7}|#x[\da-f]{1,6}|[a-z]{2,8});/gi, (entity, name: string) => characterOf(name) ?? entity);

const signs = new Map(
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

/** `&eacute;` is an "e" and one of these. */
const accents = new Map(
  Object.entries({ grave: '\u0300', acute: '\u0301', circ: '\u0302', tilde: '\u0303', uml: '\u0308', cedil: '\u0327' }),
);

function signOf(name: string): string | undefined {
  if (name.startsWith('#')) {
    const code = Number(`0${name.slice(1)}`); // 039 or 0x27
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : undefined;
  }
  const accent = accents.get(name.slice(1));
  return accent ? `${name[0]}${accent}`.normalize() : signs.get(name);
}

/** Writes out HTML's numbered entities and the usual named ones; any other stays as it is. */
export const decodeEntities = (text: string) =>
  text.replace(/&(#\d{1,7}|#x[\da-f]{1,6}|[a-z]{2,8});/gi, (entity, name: string) => signOf(name) ?? entity);

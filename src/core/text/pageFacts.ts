import { decodeEntities } from './decodeEntities';

// The page is a stranger's. No pattern reads past the next "<", so that none takes more than linear time.
const TITLE = /<title\b[^<>]*>([^<]*)/i;
const META = /<meta\s(?:"[^<"]*"|'[^<']*'|[^<>"']){0,200}>/gi;
const ATTRIBUTE = /\s([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s>]+))/g;

const LONGEST = 2000;
const tidy = (text = '') => decodeEntities(text.slice(0, LONGEST)).replace(/\s+/g, ' ').trim();

/** What a page says of itself; "" for what it doesn't say. */
export function pageFacts(html: string) {
  const said = new Map<string, string>();
  for (const [tag] of html.matchAll(META)) {
    const attributes = new Map(
      Array.from(tag.matchAll(ATTRIBUTE), ([, name = '', ...values]) => [name.toLowerCase(), values.join('')]),
    );
    const name = (attributes.get('property') ?? attributes.get('name'))?.toLowerCase();
    if (name && !said.get(name)) said.set(name, tidy(attributes.get('content')));
  }
  return {
    title: said.get('og:title') || tidy(TITLE.exec(html)?.[1]),
    description: said.get('og:description') || said.get('description') || '',
    picture: said.get('og:image') ?? '',
    width: Number(said.get('og:image:width')),
    height: Number(said.get('og:image:height')),
  };
}

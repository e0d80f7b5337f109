import { cutText } from './cutText';
import { decodeEntities } from './decodeEntities';

// The page may be hostile. No pattern reads past the next "<", so all of them run in linear time.
const TITLE = /<title\b[^<>]*>([^<]*)/i;
const META = /<meta\s(?:"[^<"]*"|'[^<']*'|[^<>"']){0,200}>/gi;
const ATTRIBUTE = /\s([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s>]+))/g;

const MAX_LENGTH = 2000;
const clean = (text = '') => decodeEntities(cutText(text, MAX_LENGTH)).replace(/\s+/g, ' ').trim();

/** The title, description and picture of a page, from its meta tags. Missing values are "". */
export function parsePageMeta(html: string) {
  const meta = new Map<string, string>();
  for (const [tag] of html.matchAll(META)) {
    const attributes = new Map(
      Array.from(tag.matchAll(ATTRIBUTE), ([, name = '', ...values]) => [name.toLowerCase(), values.join('')]),
    );
    const name = (attributes.get('property') ?? attributes.get('name'))?.toLowerCase();
    if (name && !meta.get(name)) meta.set(name, clean(attributes.get('content')));
  }
  return {
    title: meta.get('og:title') || clean(TITLE.exec(html)?.[1]),
    description: meta.get('og:description') || meta.get('description') || '',
    picture: meta.get('og:image') ?? '',
    width: Number(meta.get('og:image:width')),
    height: Number(meta.get('og:image:height')),
  };
}

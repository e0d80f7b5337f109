// What users write is stored as plain text in which a mention stands as `@[Name](id)`, that of an agora as
// `@[Agora|Title](id)`. Hashtags and links are not marked: they are recognised when the text is read.
//
// Anybody can write a long text, and it is read while a list scrolls: every pattern here takes linear time.

import { HASHTAG, LINK, LOOSE_LINK } from './marks';

export type Mention = { id: number | string; name: string };

export type Run =
  | { kind: 'plain' | 'link'; text: string }
  | { kind: 'hashtag'; text: string; search: string }
  /** Without an id it leads nowhere. */
  | { kind: 'person' | 'agora'; text: string; id: string | null };

/** A piece of the text in a field. */
export type Stretch = { kind: 'plain' | 'link'; text: string } | { kind: 'mention'; text: string; markup: string };

const MENTION = /@\[([^[\]]*)\]\(([^()]*)\)/g;
/** A translator puts blanks between its pieces, and writes Chinese with wide brackets. */
const TRANSLATED_MENTION = /@ ?\[([^[\]]*)\] ?[(（][^()（）]*[)）]/g;

/** Cuts a text at a pattern: `claim` reads each match, `rest` whatever stands around them. */
function cut<Piece>(
  text: string,
  pattern: RegExp,
  claim: (match: RegExpExecArray) => Piece[],
  rest: (text: string, start: number) => Piece[],
): Piece[] {
  const pieces: Piece[][] = [];
  let read = 0;
  for (const match of text.matchAll(pattern)) {
    if (match.index > read) pieces.push(rest(text.slice(read, match.index), read));
    pieces.push(claim(match));
    read = match.index + match[0].length;
  }
  if (read < text.length) pieces.push(rest(text.slice(read), read));
  return pieces.flat();
}

/** Whatever else stands between "<" and ">" is what somebody means to say: "<3", "=>", "<awa@mail.ci>", "<salle B>". */
const TAG = /<\/?[a-z][a-z\d:]*(?: +[\w:-]+=[^<>\n]*| *\/?)>|&nbsp;/gi;

const withoutTags = (text: string) => text.replace(TAG, '');

function mentionRun([, name = '', id = '']: RegExpExecArray): Run[] {
  const [head, title = ''] = name.split('|', 2);
  const target = /^\d+$/.test(id) ? id : null;
  return [
    head === 'Agora'
      ? { kind: 'agora', text: `@${title}`, id: target }
      : { kind: 'person', text: `@${name}`, id: target },
  ];
}

const linkRuns = (text: string) =>
  cut<Run>(
    text,
    LINK,
    ([link]) => [{ kind: 'link', text: link }],
    (plain) => [{ kind: 'plain', text: withoutTags(plain) }],
  );

/** A hashtag takes the whitespace before it along. One that is glued to a mention is none. */
function hashtagRuns(text: string, start: number): Run[] {
  const claim = ([tag]: RegExpExecArray): Run[] =>
    start > 0 && tag.startsWith('#')
      ? linkRuns(tag)
      : [{ kind: 'hashtag', text: ` ${tag}`, search: tag.replace('\n', '') }];
  return cut(text, HASHTAG, claim, linkRuns);
}

/** The text as its readers see it. */
export const displayForm = (text: string | null | undefined): Run[] =>
  cut(text ?? '', MENTION, mentionRun, hashtagRuns).filter((run) => run.text !== '');

/** The same as words alone, for where nothing in a text can be pressed. */
export const displayText = (text: string | null | undefined) =>
  displayForm(text)
    .map((run) => run.text)
    .join('')
    .trim();

/** One that runs over several lines is no mention: it could be as high as it likes. */
const WORD = /[^\s\x85]{0,200}?@\[[^[\]\n-\r\x85\u2028\u2029]{0,300}\]\([^()\s]{0,20}\)|[^\s\x85]{1,200}|[\s\x85]/g;
/** Whatever an iPhone breaks a line at. */
const BREAK = /^[\n-\r\x85\u2028\u2029]$/;
/** So many letters fill a line. */
const LINE = 50;

/** Where the part of a text from `start` on ends that fills some lines: at a blank, and never within a mention. */
function endOfPart(text: string, start: number, lines: number) {
  let room = lines * LINE;
  let end = start;
  WORD.lastIndex = start;
  for (let word = WORD.exec(text); word; word = WORD.exec(text)) {
    room -= BREAK.test(word[0]) ? room % LINE || LINE : word[0].length;
    if (room < 0 && end > start) break;
    end = WORD.lastIndex;
  }
  return end;
}

export const firstLines = (text: string, lines: number) => text.slice(0, endOfPart(text, 0, lines));

/** More than a few lines can show. What is cut off is not read: one long text would slow down a whole list. */
export const beginningOf = (text: string) => (text.length > 1000 ? firstLines(text, 20) : text);

/** A long text in parts, a text each: a phone draws one into a single picture, and a very high one ends the app. */
export function partsOf(text: string): string[] {
  const parts: string[] = [];
  for (let start = 0; start < text.length;) {
    const end = endOfPart(text, start, 80);
    parts.push(text.slice(start, end).replace(/\n$/, ''));
    start = end;
  }
  return parts;
}

/** Every mention as "@" and its name, nothing else changed: what is counted, copied, and shown in a field. */
export const copyForm = (text: string | null | undefined) => (text ?? '').replace(MENTION, '@$1');

/** A translation with its mentions as the caption shows them. The "Agora" before a title may be translated too. */
export const translatedForm = (text: string) =>
  text.replace(TRANSLATED_MENTION, (_, name: string) => `@${name.slice(name.indexOf('|') + 1).trim()}`);

/** The copy form in pieces, for a field to colour and to edit. */
export const fieldForm = (text: string) =>
  cut<Stretch>(
    text,
    MENTION,
    ([markup, name]) => [{ kind: 'mention', text: `@${name}`, markup }],
    (between) =>
      cut<Stretch>(
        between,
        LOOSE_LINK,
        ([link]) => [{ kind: 'link', text: link }],
        (plain) => [{ kind: 'plain', text: plain }],
      ),
  );

/** The text as one string without any markup, for a push. */
export const renderTextNotification = (text: string | null | undefined) =>
  fieldForm(text ?? '')
    .map((stretch) => withoutTags(stretch.text))
    .join('');

/** The markup has no escapes, so a name's square brackets become round ones. */
export const markupOf = ({ id, name }: Mention) => `@[${name.replaceAll('[', '(').replaceAll(']', ')')}](${id})`;

export const agoraMention = (id: number, title: string): Mention => ({ id, name: `Agora|${title}` });

/** A blank keeps somebody who is called "Agora" from being read as one. */
export const personMention = (id: number, name: string): Mention => ({
  id,
  name: name.replace(/^Agora(?=\||$)/, 'Agora '),
});

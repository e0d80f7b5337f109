// Edits of a text with mentions. The field shows each mention as "@" and a name (`withoutMarkup`), while the value
// contains its markup. All positions refer to the shown text.
import { withoutMarkup, parseFieldText, markupOf, type Mention } from './markup';

type MentionRange = { start: number; end: number; markup: string };

function mentionsIn(value: string): MentionRange[] {
  let end = 0;
  return parseFieldText(value).flatMap((piece) => {
    const start = end;
    end += piece.text.length;
    return piece.kind === 'mention' ? [{ start, end, markup: piece.markup }] : [];
  });
}

/**
 * Inserts the markup of the mentions into the shown text. A mention that overlaps the previous one is omitted: after an
 * ambiguous edit, two mentions may claim the same place.
 */
function withMarkup(shown: string, mentions: MentionRange[]): string {
  let value = '';
  let written = 0;
  for (const { start, end, markup } of mentions) {
    if (start < written) continue;
    value += shown.slice(written, start) + markup;
    written = end;
  }
  return value + shown.slice(written);
}

const moved = ({ start, end, markup }: MentionRange, by: number) => ({ start: start + by, end: end + by, markup });

/** The number of characters that two texts have in common at their start. */
function commonStart(a: string, b: string): number {
  const maximum = Math.min(a.length, b.length);
  let length = 0;
  while (length < maximum && a[length] === b[length]) length++;
  return length;
}

/** The number of characters that two texts have in common at their end. */
function commonEnd(a: string, b: string): number {
  const maximum = Math.min(a.length, b.length);
  let length = 0;
  while (length < maximum && a.at(-1 - length) === b.at(-1 - length)) length++;
  return length;
}

/**
 * The new value after the field's text has changed to `after`. Mentions before and after the edit stay. An edited
 * mention becomes plain text.
 *
 * `selectedFrom`: the start of the selection before the edit. It is needed if the texts alone are ambiguous. Example:
 * the text was "@Awa @Awa", and the user has deleted one of the two.
 */
export function applyEdit(value: string, after: string, selectedFrom = Infinity): string {
  const before = withoutMarkup(value);
  const sameAtStart = commonStart(before, after);
  const sameAtEnd = commonEnd(before, after);
  // If the common start and end overlap, the edit may have begun anywhere between `earliestStart` and `sameAtStart`.
  const earliestStart = Math.min(before.length, after.length) - sameAtEnd;
  const editStart = Math.min(sameAtStart, Math.max(selectedFrom, earliestStart));

  const kept = mentionsIn(value).flatMap((mention) => {
    const isBeforeEdit = mention.end <= editStart;
    const isAfterEdit = mention.start >= before.length - sameAtEnd;
    if (isBeforeEdit) return [mention];
    return isAfterEdit ? [moved(mention, after.length - before.length)] : [];
  });
  return withMarkup(after, kept);
}

/** The text between an "@" at the start of a word and the cursor: at most two words. Null if there is none. */
export function keywordAt(value: string, cursor: number): string | null {
  const typed = withoutMarkup(value).slice(0, cursor);
  const atSign = typed.lastIndexOf('@');
  if (atSign < 0 || cursor > typed.length || /\S/.test(typed[atSign - 1] ?? '')) return null;
  if (mentionsIn(value).some(({ start, end }) => start <= atSign && atSign < end)) return null;
  const keyword = typed.slice(atSign + 1);
  return /^(?:\S+(?: \S*)?)?$/.test(keyword) ? keyword : null;
}

/**
 * Replaces the "@" and the keyword before the cursor by a mention. Returns the new value and the cursor after the
 * mention.
 */
export function withMention(value: string, cursor: number, mention: Mention): { value: string; cursor: number } {
  const shown = withoutMarkup(value);
  const start = shown.lastIndexOf('@', cursor - 1);
  const markup = markupOf(mention);
  const name = withoutMarkup(markup);
  const end = start + name.length;
  const others = mentionsIn(value);
  const mentions = [
    ...others.filter((other) => other.end <= start),
    { start, end, markup },
    ...others.filter((other) => other.start >= cursor).map((other) => moved(other, end - cursor)),
  ];
  return { value: withMarkup(shown.slice(0, start) + name + shown.slice(cursor), mentions), cursor: end };
}

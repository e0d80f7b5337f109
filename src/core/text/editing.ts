// A field shows the copy form of its value. Places are counted in that shown text.
import { copyForm, fieldForm, markupOf, type Mention } from './markup';

type Placed = { start: number; end: number; markup: string };

function mentionsIn(value: string): Placed[] {
  let end = 0;
  return fieldForm(value).flatMap((stretch) => {
    const start = end;
    end += stretch.text.length;
    return stretch.kind === 'mention' ? [{ start, end, markup: stretch.markup }] : [];
  });
}

/** The shown text with these mentions marked up. One that overlaps the one before it is left out. */
function marked(shown: string, mentions: Placed[]): string {
  let value = '';
  let written = 0;
  for (const { start, end, markup } of mentions) {
    if (start < written) continue;
    value += shown.slice(written, start) + markup;
    written = end;
  }
  return value + shown.slice(written);
}

const moved = ({ start, end, markup }: Placed, by: number) => ({ start: start + by, end: end + by, markup });

/**
 * The value once the field shows `after`. A mention that the change has touched becomes plain text. `selectedFrom`
 * decides where the texts can't tell: which of two people of one name was deleted.
 */
export function edited(value: string, after: string, selectedFrom = Infinity): string {
  const before = copyForm(value);
  const shorter = Math.min(before.length, after.length);
  let sameAtStart = 0;
  while (sameAtStart < shorter && before[sameAtStart] === after[sameAtStart]) sameAtStart++;
  let sameAtEnd = 0;
  while (sameAtEnd < shorter && before.at(-1 - sameAtEnd) === after.at(-1 - sameAtEnd)) sameAtEnd++;
  const changedFrom = Math.min(sameAtStart, Math.max(selectedFrom, shorter - sameAtEnd));

  const kept = mentionsIn(value).flatMap((mention) => {
    if (mention.end <= changedFrom) return [mention];
    return mention.start >= before.length - sameAtEnd ? [moved(mention, after.length - before.length)] : [];
  });
  return marked(after, kept);
}

/** What is being typed after an "@" that begins a word, up to the cursor: two words at most. */
export function keywordAt(value: string, cursor: number): string | null {
  const typed = copyForm(value).slice(0, cursor);
  const sign = typed.lastIndexOf('@');
  if (sign < 0 || cursor > typed.length || /\S/.test(typed[sign - 1] ?? '')) return null;
  if (mentionsIn(value).some(({ start, end }) => start <= sign && sign < end)) return null;
  const keyword = typed.slice(sign + 1);
  return /^(?:\S+(?: \S*)?)?$/.test(keyword) ? keyword : null;
}

/** The mention in place of the "@" and the keyword before the cursor, and the cursor behind it. */
export function withMention(value: string, cursor: number, mention: Mention): { value: string; cursor: number } {
  const shown = copyForm(value);
  const start = shown.lastIndexOf('@', cursor - 1);
  const markup = markupOf(mention);
  const name = copyForm(markup);
  const end = start + name.length;
  const others = mentionsIn(value);
  const mentions = [
    ...others.filter((other) => other.end <= start),
    { start, end, markup },
    ...others.filter((other) => other.start >= cursor).map((other) => moved(other, end - cursor)),
  ];
  return { value: marked(shown.slice(0, start) + name + shown.slice(cursor), mentions), cursor: end };
}

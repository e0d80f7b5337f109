/** One character as a reader sees it. An emoji such as a flag or a family consists of several code points. */
const CHARACTER = /\p{RI}{2}|.(?:[\p{M}\p{Emoji_Modifier}\u{e0020}-\u{e007f}]|\u200d.)*/gsu;

/** The beginning of a text, with at most `maximum` code units. It never cuts an emoji: the rest would be another one. */
export function cutText(text: string, maximum: number): string {
  if (text.length <= maximum) return text;
  let end = 0;
  for (const [character] of text.matchAll(CHARACTER)) {
    if (end + character.length > maximum) break;
    end += character.length;
  }
  return text.slice(0, end);
}

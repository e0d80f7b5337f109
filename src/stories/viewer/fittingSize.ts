import { wp } from '@/core/theme/size';

const LARGEST = 22;
/** Unreadable, but no real text is long enough to need it. */
const SMALLEST = 3;
/** The average width of a letter, relative to the font size. */
const LETTER_WIDTH = 0.5;
/** The height of a line, relative to the font size. */
export const LINE_HEIGHT = 1.35;
/** `Text` enlarges its text up to this factor, even if the phone's settings ask for more. */
const MAX_FONT_SCALE = 1.5;

/** Chinese, Japanese and Korean characters, which are twice as wide as Latin letters. */
const WIDE = /[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe6f\uff00-\uff60]/g;

/**
 * Estimates the largest font size at which the text fits, up to `LARGEST`. The phone multiplies the result by
 * `fontScale`, the text size in its settings.
 */
export function fittingSize(text: string, room: { width: number; height: number }, fontScale = 1): number {
  const lengths = text.split('\n').map((line) => line.replace(WIDE, '  ').length);
  for (let size = LARGEST; size > SMALLEST; size -= 0.5) {
    const drawnSize = wp(size) * Math.min(fontScale, MAX_FONT_SCALE);
    const lettersInLine = Math.floor(room.width / (drawnSize * LETTER_WIDTH));
    const lines = lengths.reduce((sum, length) => sum + Math.max(1, Math.ceil(length / lettersInLine)), 0);
    if (lines * drawnSize * LINE_HEIGHT <= room.height) return wp(size);
  }
  return wp(SMALLEST);
}

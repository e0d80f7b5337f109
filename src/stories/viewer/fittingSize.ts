import { wp } from '@/core/theme/size';

const LARGEST = 22;
/** Of no use to a reader; no text is so long. */
const SMALLEST = 3;
/** Of a letter and of a line, to the size of the type. */
const [LETTER, LINE] = [0.5, 1.35];

/** The size, at most 22 on the design canvas, at which a text about fills its room. */
export function fittingSize(text: string, room: { width: number; height: number }, scale = 1): number {
  for (let size = LARGEST; size > SMALLEST; size -= 0.5) {
    const drawn = wp(size) * scale;
    const lettersInLine = Math.floor(room.width / (drawn * LETTER));
    const lines = text.split('\n').reduce((sum, line) => sum + Math.max(1, Math.ceil(line.length / lettersInLine)), 0);
    if (lines * drawn * LINE <= room.height) return wp(size);
  }
  return wp(SMALLEST);
}

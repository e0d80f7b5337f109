import { wp } from '@/core/theme/size';

const LARGEST = 22;
/** Of no use to a reader; no text is so long. */
const SMALLEST = 3;
/** Of a letter and of a line, to the size of the type. */
const [LETTER, LINE] = [0.5, 1.35];

/** Chinese, Japanese and Korean, each as wide as two others. */
const WIDE = /[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe6f\uff00-\uff60]/g;

/** The size, at most 22 on the design canvas, at which a text about fills its room. */
export function fittingSize(text: string, room: { width: number; height: number }, scale = 1): number {
  const lengths = text.split('\n').map((line) => line.replace(WIDE, '  ').length);
  for (let size = LARGEST; size > SMALLEST; size -= 0.5) {
    const drawn = wp(size) * scale;
    const lettersInLine = Math.floor(room.width / (drawn * LETTER));
    const lines = lengths.reduce((sum, length) => sum + Math.max(1, Math.ceil(length / lettersInLine)), 0);
    if (lines * drawn * LINE <= room.height) return wp(size);
  }
  return wp(SMALLEST);
}

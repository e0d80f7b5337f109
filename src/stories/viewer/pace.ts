import type { Story } from '@/core/records/stories';

/** How long a story is shown, and when its bar is full. */
export type Pace = { lastsMs: number; fillsMs: number };

/** A text or a picture. */
export const STILL: Pace = { lastsMs: 5000, fillsMs: 4400 };
/** A shorter video is shown whole: with the usual cuts at its end nothing of it, or of its bar, might be left. */
const SHORT_MS = 5000;

/** `playerMs`: the length that the player tells, once it knows. Without any a film ends when its player says so. */
export function paceOf({ attach_type, attach_duration }: Story, playerMs = 0): Pace {
  if (attach_type === 'audio') {
    const lastsMs = Math.max(STILL.lastsMs, playerMs);
    return { lastsMs, fillsMs: lastsMs - (STILL.lastsMs - STILL.fillsMs) };
  }
  if (attach_type !== 'video') return STILL;
  const lengthMs = Number(attach_duration) * 1000 || playerMs || Infinity;
  if (lengthMs < SHORT_MS) return { lastsMs: lengthMs, fillsMs: lengthMs };
  return { lastsMs: lengthMs - 1000, fillsMs: lengthMs - 3600 };
}

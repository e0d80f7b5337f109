import type { Story } from '@/core/records/stories';

/** How long a story is shown, and when its bar is full. */
export type StoryTiming = { lastsMs: number; fillsMs: number };

/** A text or a picture. */
export const IMAGE_TIMING: StoryTiming = { lastsMs: 5000, fillsMs: 4400 };
/** A shorter video is shown whole: with the usual cuts at its end nothing of it, or of its bar, might be left. */
const SHORT_MS = 5000;

/** `playerMs`: the length that the player tells, once it knows. Without any a film ends when its player says so. */
export function timingOf({ attach_type, attach_duration }: Story, playerMs = 0): StoryTiming {
  if (attach_type === 'audio') {
    const lastsMs = Math.max(IMAGE_TIMING.lastsMs, playerMs);
    return { lastsMs, fillsMs: lastsMs - (IMAGE_TIMING.lastsMs - IMAGE_TIMING.fillsMs) };
  }
  if (attach_type !== 'video') return IMAGE_TIMING;
  const lengthMs = Number(attach_duration) * 1000 || playerMs || Infinity;
  if (lengthMs < SHORT_MS) return { lastsMs: lengthMs, fillsMs: lengthMs };
  return { lastsMs: lengthMs - 1000, fillsMs: lengthMs - 3600 };
}

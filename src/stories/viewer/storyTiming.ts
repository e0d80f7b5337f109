import type { Story } from '@/core/records/stories';

/** How long a story is shown, and after how long its progress bar is full. */
export type StoryTiming = { lastsMs: number; fillsMs: number };

/** For texts and pictures. */
export const IMAGE_TIMING: StoryTiming = { lastsMs: 5000, fillsMs: 4400 };
/** Shorter videos are shown in full. Longer ones end 1 s early, and their bar is full 2.6 s before that. */
const SHORT_VIDEO_MS = 5000;

/** `playerMs`: the length that the player reports. If no length is known, a video lasts until its player has ended. */
export function timingOf({ attach_type, attach_duration }: Story, playerMs = 0): StoryTiming {
  if (attach_type === 'audio') {
    const lastsMs = Math.max(IMAGE_TIMING.lastsMs, playerMs);
    return { lastsMs, fillsMs: lastsMs - (IMAGE_TIMING.lastsMs - IMAGE_TIMING.fillsMs) };
  }
  if (attach_type !== 'video') return IMAGE_TIMING;
  const lengthMs = Number(attach_duration) * 1000 || playerMs || Infinity;
  if (lengthMs < SHORT_VIDEO_MS) return { lastsMs: lengthMs, fillsMs: lengthMs };
  return { lastsMs: lengthMs - 1000, fillsMs: lengthMs - 3600 };
}

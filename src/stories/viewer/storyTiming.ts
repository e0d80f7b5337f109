import type { Story } from '@/core/records/stories';

/** How long a story is shown, and after how long its progress bar is full. */
export type StoryTiming = { lastsMs: number; fillsMs: number };

/** How long the bar stays full before the next story. */
const FULL_BAR_MS = { image: 600, audio: 600, video: 2600 };

/** For texts and pictures. */
export const IMAGE_TIMING: StoryTiming = { lastsMs: 5000, fillsMs: 5000 - FULL_BAR_MS.image };

/** Shorter videos are shown in full. Longer ones end early. */
const SHORT_VIDEO_MS = 5000;
const VIDEO_ENDS_EARLY_MS = 1000;

/** `playerMs`: the length that the player reports. If no length is known, a video lasts until its player has ended. */
export function timingOf({ attach_type, attach_duration }: Story, playerMs = 0): StoryTiming {
  if (attach_type === 'audio') {
    const lastsMs = Math.max(IMAGE_TIMING.lastsMs, playerMs);
    return { lastsMs, fillsMs: lastsMs - FULL_BAR_MS.audio };
  }
  if (attach_type !== 'video') return IMAGE_TIMING;
  const lengthMs = Number(attach_duration) * 1000 || playerMs || Infinity;
  if (lengthMs < SHORT_VIDEO_MS) return { lastsMs: lengthMs, fillsMs: lengthMs };
  const lastsMs = lengthMs - VIDEO_ENDS_EARLY_MS;
  return { lastsMs, fillsMs: lastsMs - FULL_BAR_MS.video };
}

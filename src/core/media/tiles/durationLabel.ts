const twoDigits = (count: number) => String(count).padStart(2, '0');

/** The length of a video: 00:07, 01:00, 1:15. Null where it is not known. */
export function durationLabel(seconds: number | null | undefined): string | null {
  if (!seconds || !(seconds > 0)) return null;
  if (seconds > 60) return `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`;
  const rounded = Math.round(seconds);
  return rounded === 60 ? '01:00' : `00:${twoDigits(rounded)}`;
}

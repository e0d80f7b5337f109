import { minutesAndSeconds } from '../../format/dates';

/** The duration of a video. Only up to one minute it starts with a zero: "00:07", "01:00", "1:15". Null if unknown. */
export function durationLabel(seconds: number | null | undefined): string | null {
  if (!seconds || !(seconds > 0)) return null;
  return seconds > 60 ? minutesAndSeconds(Math.floor(seconds)) : `0${minutesAndSeconds(seconds)}`;
}

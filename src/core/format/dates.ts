import dayjs from 'dayjs';
import 'dayjs/locale/fr';
import relativeTime from 'dayjs/plugin/relativeTime';
import type { Language } from '@/i18n/texts';

dayjs.extend(relativeTime);

type Moment = string | number | Date | null | undefined;

// The language is always handed in, from `useLanguage`: a text that reads it by itself would not follow a change.
const inWords = (date: Moment, language: Language, write: (date: dayjs.Dayjs) => string) => {
  const moment = dayjs(date ?? NaN).locale(language);
  return moment.isValid() ? write(moment) : '';
};

/** In the phone's time: `formatDate(sond_publishing, 'DD MMM YYYY HH:mm', language)`. */
export const formatDate = (date: Moment, pattern: string, language: Language): string =>
  inWords(date, language, (moment) => moment.format(pattern));

/** Of something past: "il y a 5 minutes", "5 minutes ago". The phone's clock may be behind the server's. */
export const fromNow = (date: Moment, language: Language): string =>
  inWords(date, language, (moment) => (moment.isAfter() ? dayjs().locale(language) : moment).fromNow());

/** In milliseconds; long ago for what can't be read. A time without an offset is the phone's. */
export const toTimestamp = (date: Moment): number => dayjs(date ?? NaN).valueOf() || 0;

const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, '0');

/** What is left until an instant, in hours however many: "120:00:05". No text from that instant on. */
export function getRemainingTime(end: number, now: number): string {
  const seconds = (end - now) / 1000;
  return seconds > 0 ? [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(twoDigits).join(':') : '';
}

/** The age of a comment or a notification, the same in both languages: "3 j", "5 h", "0 m". */
export function shortAge(date: string, now = Date.now()): string {
  const created = toTimestamp(date);
  if (!created) return '';
  // A phone's clock may be behind the server's: what is new is not a day old.
  const seconds = Math.max(0, Math.floor(now / 1000) - Math.floor(created / 1000));
  const days = Math.floor(seconds / 86_400);
  const hours = Math.floor(seconds / 3600);
  if (days) return `${days} j`;
  return hours ? `${hours} h` : `${Math.floor(seconds / 60)} m`;
}

/** The length or the position of a recording: "1:05". */
export function minutesAndSeconds(seconds: number): string {
  const whole = Math.max(0, Math.round(seconds) || 0);
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}

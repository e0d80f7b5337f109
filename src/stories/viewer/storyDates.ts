import { formatDate } from '@/core/format/dates';
import type { Language } from '@/i18n/texts';

const DAY_FORMAT = 'DD MMMM YYYY';

/** "Today at 09:05", "Hier à 21:40". Null for an earlier day. */
function todayOrYesterday(date: string, language: Language, now: Date): string | null {
  const time = formatDate(date, 'HH:mm', language);
  const day = formatDate(date, DAY_FORMAT, language);
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  const isEnglish = language === 'en';
  if (day === formatDate(now, DAY_FORMAT, language)) return (isEnglish ? 'Today at ' : "Aujourd'hui à ") + time;
  if (day === formatDate(yesterday, DAY_FORMAT, language)) return (isEnglish ? 'Yesterday at ' : 'Hier à ') + time;
  return null;
}

/** When a story was published. */
export const publishedText = (date: string, language: Language, now = new Date()) =>
  todayOrYesterday(date, language, now) ??
  formatDate(date, `${DAY_FORMAT} [${language === 'en' ? 'at' : 'à'}] HH:mm`, language);

/** When a user has seen a story. The design has two spaces after the French "à". */
export const viewedText = (date: string, language: Language, now = new Date()) =>
  todayOrYesterday(date, language, now) ??
  formatDate(date, `DD MMM YYYY[${language === 'en' ? ' at ' : ' à  '}]HH:mm`, language);

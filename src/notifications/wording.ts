import type { NotificationRecord } from '@/core/records/notifications';
import type { Language } from '@/i18n/texts';

type Worded = Pick<NotificationRecord, 'notif_content_fr' | 'notif_content_en' | 'user_from'>;

/** The sentence without the sender's names: they stand on a line of their own, and may hold any word. */
export function sentenceIn(language: Language, { notif_content_fr, notif_content_en, user_from }: Worded): string {
  const names = `${user_from.user_surname ?? ''} ${user_from.user_name ?? ''} `;
  const sentence = language === 'en' ? notif_content_en : notif_content_fr;
  return (sentence ?? '').replace(names, '').trim();
}

/** In the user's language where the back end has it. */
export const wordingOf = (notification: Worded, language: Language) =>
  sentenceIn(language, notification) || sentenceIn('fr', notification);

/** What the notification asks for, if anything: only its words tell. */
export function requestKindOf(notification: Worded & Pick<NotificationRecord, 'notif_type'>): 'buddy' | 'agora' | null {
  const french = sentenceIn('fr', notification);
  if (notification.notif_type === 1 && french.includes('vous a envoyé une demande de pote')) return 'buddy';
  if (notification.notif_type === 2 && french.includes('demande à rejoindre')) return 'agora';
  return null;
}

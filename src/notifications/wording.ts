import type { NotificationRecord } from '@/core/records/notifications';
import type { Language } from '@/i18n/texts';
import { NOTIFICATION_TYPE } from './notificationType';

type Worded = Pick<NotificationRecord, 'notif_content_fr' | 'notif_content_en' | 'user_from'>;

/** The sentence without the sender's name, which is shown separately and could contain any word. */
export function sentenceIn(language: Language, { notif_content_fr, notif_content_en, user_from }: Worded): string {
  const names = `${user_from.user_surname ?? ''} ${user_from.user_name ?? ''} `;
  const sentence = language === 'en' ? notif_content_en : notif_content_fr;
  return (sentence ?? '').replace(names, '').trim();
}

/** The sentence in the user's language, or in French if it is missing. */
export const wordingOf = (notification: Worded, language: Language) =>
  sentenceIn(language, notification) || sentenceIn('fr', notification);

/** The kind of request, if the notification is one. Only the words of the sentence show that. */
export function requestKindOf(notification: Worded & Pick<NotificationRecord, 'notif_type'>): 'buddy' | 'agora' | null {
  const french = sentenceIn('fr', notification);
  if (notification.notif_type === NOTIFICATION_TYPE.audience && french.includes('vous a envoyé une demande de pote'))
    return 'buddy';
  if (notification.notif_type === NOTIFICATION_TYPE.agora && french.includes('demande à rejoindre')) return 'agora';
  return null;
}

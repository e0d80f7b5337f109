import type { NotificationRecord } from '@/core/records/notifications';
import type { TextKey } from '@/i18n/texts';
import { NOTIFICATION_TYPE } from './notificationType';

export type StripContent = {
  /** Null shows the default picture, undefined none. */
  picture?: string | null;
} & ({ linkText: TextKey; caption?: undefined } | { caption: string; linkText?: undefined });

/** The content of the box below the sentence, if there is one. */
export function stripOf({ notif_type, notif_message, opinion, agora }: NotificationRecord): StripContent | null {
  if (notif_type === NOTIFICATION_TYPE.audience) return { linkText: 'opinion:viewAudience' };
  if (notif_type === NOTIFICATION_TYPE.agora)
    return { linkText: 'opinion:viewAgora', picture: agora?.ago_picture || null };
  if (notif_type === NOTIFICATION_TYPE.birthday) return { linkText: 'opinion:viewProfile' };

  const caption = (opinion?.sond_caption || notif_message || '').trim();
  const isMessage = notif_type === NOTIFICATION_TYPE.message || notif_type === NOTIFICATION_TYPE.welcome;
  if (isMessage) return caption ? { caption } : null;
  if (!opinion && !caption) return null;
  // For a video `sond_picture` is the address of the video.
  const picture = opinion?.sond_type === 'video' ? opinion.sond_thumbnail : opinion?.sond_picture;
  return { caption, picture: picture || null };
}

import type { NotificationRecord } from '@/core/records/notifications';
import type { ReactionType } from '@/core/records/opinions';
import { color } from '@/core/theme/color';
import { coins } from '@/core/ui/assets';
import type { Glyph } from '@/core/ui/Icon';
import { reactionPictures } from '@/core/ui/pictureSets';
import { NOTIFICATION_TYPE } from './notificationType';
import { sentenceIn } from './wording';

/** The icon before the sender, which shows the kind of the notification. */
export type KindIcon =
  | { icon: Glyph; color: string; size?: number; background?: { color: string; radius: number } }
  | { picture: string | number }
  | { emoji: string };

const GOLD = '#ffd700';

const like: KindIcon = { icon: { set: 'MaterialCommunityIcons', name: 'thumb-up' }, color: color.info };
const comment: KindIcon = { icon: { name: 'send' }, color: color.primary };
const suggestion = (tint: string): KindIcon => ({ icon: { set: 'Ionicons', name: 'hand-right' }, color: tint });
const people = (size: number): KindIcon => ({ icon: { name: 'users' }, color: color.secondary, size });

const reactions: Record<ReactionType, KindIcon> = {
  LIKE: like,
  LOVE: { picture: reactionPictures.love },
  HAHA: { picture: reactionPictures.haha },
  WOW: { picture: reactionPictures.wow },
  SAD: { picture: reactionPictures.sad },
  ANGRY: { picture: reactionPictures.angry },
};

/**
 * All notifications about opinions have the same type, so the kind is recognised by the words of the sentence. Some
 * French sentences of the server contain the English word.
 */
function opinionIcon(notification: NotificationRecord): KindIcon {
  const french = sentenceIn('fr', notification);
  const english = sentenceIn('en', notification);
  const frenchHas = (...words: string[]) => words.some((word) => french.includes(word));

  if (notification.notif_comtext?.includes('Commentaire audio')) {
    return {
      icon: { set: 'Ionicons', name: 'mic' },
      color: color.white,
      size: 14,
      background: { color: color.primary, radius: 12 },
    };
  }
  if (frenchHas('like', 'aim')) return like;
  if (frenchHas('voted', 'voté')) {
    return { icon: { set: 'MaterialCommunityIcons', name: 'checkbox-marked' }, color: color.success };
  }
  if (frenchHas('a commenté') && english.includes('commented')) return comment;
  if (
    frenchHas('répondu à votre commentaire', 'commentaire sous votre opinion', 'vous a mentionné dans un commentaire')
  ) {
    return comment;
  }
  if (english.includes('you have a top comment')) {
    return { icon: { set: 'FontAwesome', name: 'telegram' }, color: GOLD };
  }
  if (frenchHas('sugges')) return suggestion(frenchHas('top') ? GOLD : color.info);
  return { icon: { name: 'plus' }, color: color.white, size: 16, background: { color: color.secondary, radius: 6 } };
}

export function kindIconOf(notification: NotificationRecord): KindIcon | null {
  switch (notification.notif_type) {
    case NOTIFICATION_TYPE.opinion:
      return opinionIcon(notification);
    case NOTIFICATION_TYPE.audience:
      return people(20);
    case NOTIFICATION_TYPE.agora:
      return people(24);
    case NOTIFICATION_TYPE.message:
      return { icon: { set: 'Ionicons', name: 'chatbubbles-sharp' }, color: color.primary };
    case NOTIFICATION_TYPE.gift:
      return { picture: notification.recompense?.type?.type_recom_logo_url || coins };
    case NOTIFICATION_TYPE.buddyAccepted:
      return { icon: { set: 'MaterialCommunityIcons', name: 'account-check' }, color: color.success };
    case NOTIFICATION_TYPE.birthday:
      return { emoji: '🎂' };
    case NOTIFICATION_TYPE.opinionReaction:
      return (notification.soutien && reactions[notification.soutien.sout_type]) ?? null;
    case NOTIFICATION_TYPE.story:
    case NOTIFICATION_TYPE.welcome:
      return null;
    default:
      notification.notif_type satisfies never;
      return null;
  }
}

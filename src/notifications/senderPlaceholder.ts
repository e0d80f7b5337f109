import type { NotificationRecord } from '@/core/records/notifications';
import { background_opinion, picture_women } from '@/core/ui/assets';

/** The placeholder if the sender, or the sender's agora, has no picture. */
export const senderPlaceholder = ({ user_from }: NotificationRecord) =>
  user_from.user_civility === 'F' ? picture_women : background_opinion;

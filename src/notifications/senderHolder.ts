import type { NotificationRecord } from '@/core/records/notifications';
import { background_opinion, picture_women } from '@/core/ui/assets';

/** In place of the sender's missing picture, and of that of the agora which the sender tells of. */
export const senderHolder = ({ user_from }: NotificationRecord) =>
  user_from.user_civility === 'F' ? picture_women : background_opinion;

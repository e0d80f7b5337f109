import type { OpinionRecord } from '@/core/records/opinions';
import { settings } from '@/platform/settings';

/** The link for the clipboard and other apps. */
export const webAppLink = ({ sond_id }: OpinionRecord) => `${settings.WEB_APP_URL}/opinion/${sond_id}`;

/** The link for chat messages. It opens in the app. */
export const messageLink = ({ sond_id, sond_group }: OpinionRecord) =>
  `${settings.WEB_URL}/opinion/select/${sond_group || 0}/${sond_id}`;

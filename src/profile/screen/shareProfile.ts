import type { ProfileDetails } from '@/core/records/profile';
import { showAlert } from '@/platform/dialogs';
import { settings } from '@/platform/settings';
import { shareText } from '@/platform/share';

export const shareProfile = ({ user_username }: Pick<ProfileDetails, 'user_username'>) =>
  shareText(`${settings.WEB_APP_URL}/profile/${encodeURIComponent(user_username)}`).catch((error: Error) =>
    showAlert(error.message),
  );

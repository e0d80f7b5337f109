import type { ProfileDetails } from '@/core/records/profile';
import { showAlert } from '@/platform/dialogs';
import { shareText } from '@/platform/share';
import { profileLink } from '../qr/profileCode';

export const shareProfile = (profile: Pick<ProfileDetails, 'user_username'>) =>
  shareText(profileLink(profile)).catch((error: Error) => showAlert(error.message));

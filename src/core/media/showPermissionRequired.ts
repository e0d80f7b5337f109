import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { openAppSettings } from '@/platform/links';

/** Says what the app was refused, and leads to the phone's settings. */
export function showPermissionRequired(message: string): void {
  showAlert(inLanguage('Autorisation requise', 'Permission required'), message, {
    buttons: [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Setting', onPress: () => void openAppSettings() },
    ],
  });
}

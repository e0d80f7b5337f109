import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { openAppSettings } from '@/platform/links';

/** Leads to the phone's settings, where a refusal can be taken back. */
export function showMicrophoneRefused(): void {
  showAlert(
    inLanguage('Autorisation requise', 'Permission required'),
    inLanguage(
      "Veuillez autoriser l'application à accéder au microphone pour faire des enregistrements audio.",
      'Please allow the app to access the microphone to make audio recordings.',
    ),
    {
      buttons: [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Setting', onPress: () => void openAppSettings() },
      ],
    },
  );
}

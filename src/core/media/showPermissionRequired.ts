import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { openAppSettings } from '@/platform/links';

const requests = {
  camera: [
    "Veuillez autoriser l'application à accéder à la caméra et au microphone pour prendre des photos et faire des vidéos.",
    'Please allow the app to access the camera and microphone to take photos and make videos.',
  ],
  recording: [
    "Veuillez autoriser l'application à accéder au microphone pour faire des enregistrements audio.",
    'Please allow the app to access the microphone to make audio recordings.',
  ],
  saving: [
    "Veuillez autoriser l'application à enregistrer des photos où vidéos sur votre appareil.",
    'Please allow the app to save photos or videos to your device.',
  ],
} as const;

/** Explains which permission is missing, and offers to open the phone's settings. */
export function showPermissionRequired(refused: keyof typeof requests): void {
  const [french, english] = requests[refused];
  showAlert(inLanguage('Autorisation requise', 'Permission required'), inLanguage(french, english), {
    buttons: [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Setting', onPress: () => void openAppSettings() },
    ],
  });
}

import { inLanguage } from '@/i18n/i18n';
import { showPermissionRequired } from '../showPermissionRequired';

export function showMicrophoneRefused(): void {
  showPermissionRequired(
    inLanguage(
      "Veuillez autoriser l'application à accéder au microphone pour faire des enregistrements audio.",
      'Please allow the app to access the microphone to make audio recordings.',
    ),
  );
}

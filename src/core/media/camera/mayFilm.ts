/*
 * Asks for both permissions that filming needs, and holds the message for a refusal, which the
 * caller has to show itself.
 */
import { inLanguage } from '@/i18n/i18n';
import { askPermission } from '../askPermission';
import { showPermissionRequired } from '../showPermissionRequired';

/** Asks for the camera, then for its microphone. */
export async function mayFilm(): Promise<boolean> {
  const camera = await askPermission('camera');
  // Asked even if the camera was refused, but only after that answer, so the two requests never
  // overlap.
  const microphone = await askPermission('cameraMicrophone');
  return camera && microphone;
}

export function showCameraRefusal(): void {
  showPermissionRequired(
    inLanguage(
      "Veuillez autoriser l'application à accéder à la caméra et au microphone pour prendre des photos et faire des vidéos.",
      'Please allow the app to access the camera and microphone to take photos and make videos.',
    ),
  );
}

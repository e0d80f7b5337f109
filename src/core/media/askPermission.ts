import { requestSystemPermission as ask, type Permission, readPermission } from '@/platform/permissions';

/** Asks where the answer is not yes already: to find out again, a browser would switch the camera on. Never rejects. */
export const askPermission = async (permission: Permission): Promise<boolean> =>
  (await readPermission(permission).catch(() => false)) || ask(permission);

export const checkNotificationsPermission = () => askPermission('notifications');
export const checkAudioPermission = () => askPermission('recording');

/** The camera, then its microphone. Tells whether pictures can be taken. */
export async function checkCameraPermission(): Promise<boolean> {
  const isGranted = await askPermission('camera');
  await askPermission('cameraMicrophone');
  return isGranted;
}

/** The same two questions. Tells whether videos can be taken too. */
export async function mayFilm(): Promise<boolean> {
  const camera = await askPermission('camera');
  return (await askPermission('cameraMicrophone')) && camera;
}

/** For a screen that takes or records media, when it opens: one question after the other, whatever the answers. */
export async function askForMedia(): Promise<void> {
  await checkCameraPermission();
  await checkAudioPermission();
}

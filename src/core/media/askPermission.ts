import { askPermission as ask, type Permission, readPermission } from '@/platform/permissions';

/** Asks where the answer is not yes already: to find out again, a browser would switch the camera on. Never rejects. */
export const askPermission = async (permission: Permission): Promise<boolean> =>
  (await readPermission(permission).catch(() => false)) || ask(permission);

/** For a screen that takes, records or picks media, when it opens: one question after the other, whatever the answers. */
export async function askForMedia(): Promise<void> {
  for (const permission of ['camera', 'cameraMicrophone', 'recording', 'mediaLibrary'] as const) {
    await askPermission(permission);
  }
}

import type { Permission } from './permissions';

export type { Permission, Rationale } from './permissions';

/** The device that a web page requests for each permission. Saving files needs none. */
const devices = { camera: 'camera', cameraMicrophone: 'microphone', recording: 'microphone' } as const;

export async function readPermission(permission: Permission): Promise<boolean> {
  if (permission === 'saving') return true;
  if (permission === 'notifications') return window.Notification?.permission === 'granted';
  return (await navigator.permissions.query({ name: devices[permission] })).state === 'granted';
}

export async function requestSystemPermission(permission: Permission): Promise<boolean> {
  if (permission === 'saving') return true;
  try {
    if (permission === 'notifications') return (await Notification.requestPermission()) === 'granted';
    const stream = await navigator.mediaDevices.getUserMedia(
      devices[permission] === 'camera' ? { video: true } : { audio: true },
    );
    stream.getTracks().forEach((track) => track.stop()); // only the permission was needed
    return true;
  } catch {
    return false;
  }
}

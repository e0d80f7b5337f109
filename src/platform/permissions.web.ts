import type { Permission } from './permissions';

export type { Permission, Rationale } from './permissions';

/** A page names what it wants by the device behind it. Saving needs no question. */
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
    stream.getTracks().forEach((track) => track.stop()); // only the answer was wanted
    return true;
  } catch {
    return false;
  }
}

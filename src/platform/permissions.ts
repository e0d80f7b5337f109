import { getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import { Camera } from 'expo-camera';
import * as library from 'expo-media-library';
import * as notifications from 'expo-notifications';
import { type Permission as AndroidPermission, PermissionsAndroid } from 'react-native';
import { device } from './device';

export type Permission = 'notifications' | 'camera' | 'cameraMicrophone' | 'recording' | 'mediaLibrary';

type Answer = Promise<{ granted: boolean }>;
type Facility = {
  read: () => Answer;
  ask: () => Answer;
  /** Android's own questions, asked first. */
  android?: string[];
};

const facilities: Record<Permission, Facility> = {
  notifications: { read: notifications.getPermissionsAsync, ask: notifications.requestPermissionsAsync },
  camera: { read: Camera.getCameraPermissionsAsync, ask: Camera.requestCameraPermissionsAsync, android: ['CAMERA'] },
  cameraMicrophone: { read: Camera.getMicrophonePermissionsAsync, ask: Camera.requestMicrophonePermissionsAsync },
  recording: { read: getRecordingPermissionsAsync, ask: requestRecordingPermissionsAsync, android: ['RECORD_AUDIO'] },
  mediaLibrary: {
    read: () => library.getPermissionsAsync(),
    ask: () => library.requestPermissionsAsync(),
    android: [
      'READ_EXTERNAL_STORAGE',
      'WRITE_EXTERNAL_STORAGE',
      'READ_MEDIA_IMAGES',
      'READ_MEDIA_VIDEO',
      'READ_MEDIA_AUDIO',
      'WRITE_MEDIA_STORAGE',
      'WRITE_SETTINGS',
      'MODIFY_AUDIO_SETTINGS',
      'FOREGROUND_SERVICE',
      'RECORD_AUDIO',
      'CAMERA',
      'VIBRATE',
    ],
  },
};

export async function readPermission(permission: Permission): Promise<boolean> {
  return (await facilities[permission].read()).granted;
}

/** Never rejects: what can't be asked is not granted. */
export async function askPermission(permission: Permission): Promise<boolean> {
  const { ask, android } = facilities[permission];
  try {
    if (device.os === 'android' && android) {
      // A refusal is an answer: the facility's own question follows all the same.
      await PermissionsAndroid.requestMultiple(
        android.map((name) => `android.permission.${name}` as AndroidPermission),
      );
    }
    return (await ask()).granted;
  } catch {
    return false;
  }
}

import { getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import { Camera } from 'expo-camera';
import * as library from 'expo-media-library/legacy';
import * as notifications from 'expo-notifications';
import { dedupeInFlight } from '@/async/dedupeInFlight';
import { serialQueue } from '@/async/serialQueue';
import { showAlert } from './dialogs';
import { trackSystemWindow } from './systemWindow';

/** `saving`: the app may add files to the photo library, but not read it. The system's picker needs no permission. */
export type Permission = 'notifications' | 'camera' | 'cameraMicrophone' | 'recording' | 'saving';

/** The reason for the request. It is shown first if the user has refused before and can be asked again. */
export type Rationale = { title: string; message: string };

type Answer = Promise<{ granted: boolean; status: string; canAskAgain: boolean }>;

const WRITE_ONLY = true;

// Always use Expo's functions, also on Android. An activity has only one listener for permission results: React
// Native's `PermissionsAndroid` would replace Expo's, whose requests would then never resolve.
const requests: Record<Permission, { read: () => Answer; ask: () => Answer }> = {
  notifications: { read: notifications.getPermissionsAsync, ask: notifications.requestPermissionsAsync },
  camera: { read: Camera.getCameraPermissionsAsync, ask: Camera.requestCameraPermissionsAsync },
  cameraMicrophone: { read: Camera.getMicrophonePermissionsAsync, ask: Camera.requestMicrophonePermissionsAsync },
  recording: { read: getRecordingPermissionsAsync, ask: requestRecordingPermissionsAsync },
  saving: {
    read: () => library.getPermissionsAsync(WRITE_ONLY),
    ask: () => library.requestPermissionsAsync(WRITE_ONLY),
  },
};

export async function readPermission(permission: Permission): Promise<boolean> {
  return (await requests[permission].read()).granted;
}

const explain = ({ title, message }: Rationale) =>
  new Promise<void>((goOn) => showAlert(title, message, { buttons: [{ text: 'OK', onPress: goOn }], onDismiss: goOn }));

async function ask(permission: Permission, rationale?: Rationale) {
  const request = requests[permission];
  const { granted, status, canAskAgain } = await request.read();
  if (granted) return true;
  if (rationale && status === 'denied' && canAskAgain) await explain(rationale);
  return (await trackSystemWindow(request.ask())).granted;
}

const enqueue = serialQueue();

/**
 * Asks for one permission at a time. Concurrent calls for the same permission share the answer. Never rejects: an error
 * counts as not granted.
 */
export const requestSystemPermission = dedupeInFlight((permission: Permission, rationale?: Rationale) =>
  enqueue('request', () => ask(permission, rationale)).catch(() => false),
);

import { getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import { Camera } from 'expo-camera';
import * as library from 'expo-media-library/legacy';
import * as notifications from 'expo-notifications';
import { serialQueue } from '@/async/serialQueue';
import { dedupeInFlight } from '@/async/dedupeInFlight';
import { showAlert } from './dialogs';
import { trackSystemWindow } from './systemWindow';

/** `saving` lets the app add files to the phone's own, and read none: those it gets from the system's picker. */
export type Permission = 'notifications' | 'camera' | 'cameraMicrophone' | 'recording' | 'saving';

/** Why the app asks: said first to somebody who has refused before, and can be asked again. */
export type Rationale = { title: string; message: string };

type Answer = Promise<{ granted: boolean; status: string; canAskAgain: boolean }>;

// All ask through Expo, which asks for Android's runtime permissions too. An Android activity has one listener for
// answers: React Native's `PermissionsAndroid` would take it from Expo, whose questions then wait for ever.
const facilities: Record<Permission, { read: () => Answer; ask: () => Answer }> = {
  notifications: { read: notifications.getPermissionsAsync, ask: notifications.requestPermissionsAsync },
  camera: { read: Camera.getCameraPermissionsAsync, ask: Camera.requestCameraPermissionsAsync },
  cameraMicrophone: { read: Camera.getMicrophonePermissionsAsync, ask: Camera.requestMicrophonePermissionsAsync },
  recording: { read: getRecordingPermissionsAsync, ask: requestRecordingPermissionsAsync },
  saving: { read: () => library.getPermissionsAsync(true), ask: () => library.requestPermissionsAsync(true) },
};

export async function readPermission(permission: Permission): Promise<boolean> {
  return (await facilities[permission].read()).granted;
}

const explain = ({ title, message }: Rationale) =>
  new Promise<void>((goOn) => showAlert(title, message, { buttons: [{ text: 'OK', onPress: goOn }], onDismiss: goOn }));

async function ask(permission: Permission, rationale?: Rationale) {
  const facility = facilities[permission];
  const { granted, status, canAskAgain } = await facility.read();
  if (granted) return true;
  if (rationale && status === 'denied' && canAskAgain) await explain(rationale);
  return (await trackSystemWindow(facility.ask())).granted;
}

const inTurn = serialQueue();

/**
 * One question at a time; whoever wants the same meanwhile gets the same answer. Never rejects: what can't be asked is
 * not granted.
 */
export const requestSystemPermission = dedupeInFlight((permission: Permission, rationale?: Rationale) =>
  inTurn('question', () => ask(permission, rationale)).catch(() => false),
);

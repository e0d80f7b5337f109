import { setAudioModeAsync, setIsAudioActiveAsync } from 'expo-audio';
import { Platform } from 'react-native';

import { microphone } from './microphone';

/** One mode for all sounds: also in silent mode and in the background, by the loudspeaker, others lowered. */
const setAudioMode = (allowsRecording: boolean) =>
  setAudioModeAsync({
    playsInSilentMode: true,
    shouldPlayInBackground: true,
    shouldRouteThroughEarpiece: false,
    interruptionMode: 'duckOthers',
    allowsRecording, // iOS lowers what plays while this is on, and stops every recorder when it goes off
  });

let playingMode: Promise<void> | undefined;

/** Once is enough. A recording is left alone: it sets this mode when it ends. */
export function setPlayingMode(): void {
  if (!microphone.isOpen()) playingMode ??= setAudioMode(false).catch(() => void (playingMode = undefined));
}

export const enterRecordingMode = () => setAudioMode(true);

/** Never rejects. */
export async function leaveRecordingMode(): Promise<void> {
  // Other apps stay lowered until the session is off. On Android the same call would silence this app for good.
  if (Platform.OS === 'ios') await setIsAudioActiveAsync(false).catch(() => {});
  await setAudioMode(false).catch(() => void (playingMode = undefined));
}

import { setAudioModeAsync } from 'expo-audio';

/** One mode for all sounds: also in silent mode and in the background, by the loudspeaker, others lowered. */
export function setAudioMode({ recording }: { recording: boolean }): Promise<void> {
  return setAudioModeAsync({
    playsInSilentMode: true,
    shouldPlayInBackground: true,
    shouldRouteThroughEarpiece: false,
    interruptionMode: 'duckOthers',
    allowsRecording: recording, // iOS lowers what plays while this is on
  });
}

import { type AudioPlayer, createAudioPlayer, setAudioModeAsync, setIsAudioActiveAsync } from 'expo-audio';
import { Platform } from 'react-native';

import { microphone } from './microphone';

/** One mode for all sounds: also in silent mode and in the background, by the loudspeaker, others lowered. */
const setAudioMode = ({ allowsRecording = false, interruptionMode = 'duckOthers' as 'duckOthers' | 'doNotMix' } = {}) =>
  setAudioModeAsync({
    playsInSilentMode: true,
    shouldPlayInBackground: true,
    shouldRouteThroughEarpiece: false,
    interruptionMode,
    allowsRecording, // iOS lowers what plays while this is on, and stops every recorder when it goes off
  });

let playingMode: Promise<void> | undefined;

/** Once is enough. A recording is left alone: it sets this mode when it ends. */
export function setPlayingMode(): void {
  if (!microphone.isOpen()) playingMode ??= setAudioMode().catch(() => void (playingMode = undefined));
}

/** The library would keep a player that is only released. It never fails: the player may be gone already. */
export function disposePlayer(player: AudioPlayer): void {
  try {
    player.remove();
  } catch {
    // Nothing is left to do.
  }
  player.release();
}

/** Has nothing to play either. */
let rest: AudioPlayer | undefined;

/**
 * iOS: other apps, which a sound has lowered, are as loud as before. The library switches the session off a tenth of a
 * second after a player's pause, unless another sound is heard by then; it looks for no film.
 */
export function restSession(): void {
  if (Platform.OS === 'ios') (rest ??= createAudioPlayer()).pause();
}

/** Has nothing to play. The library asks Android for the sound only when a player starts. */
let silence: AudioPlayer | undefined;

async function giveSoundBack() {
  await setIsAudioActiveAsync(false);
  await setIsAudioActiveAsync(true); // or this app would be silent for good
  if (silence) disposePlayer(silence);
  silence = undefined;
}

/** Android: other apps, which would be heard in the recording, pause until `resumeOtherApps`. Never rejects. */
export async function pauseOtherApps(): Promise<void> {
  if (Platform.OS !== 'android') return;
  try {
    await setAudioMode({ interruptionMode: 'doNotMix' });
    await giveSoundBack(); // as it was taken, others are only lowered
    silence = createAudioPlayer();
    silence.play();
  } catch {
    // Then they are heard.
  }
}

/** Never rejects. */
export async function resumeOtherApps(): Promise<void> {
  if (Platform.OS !== 'android') return;
  await giveSoundBack().catch(() => {});
  await setAudioMode().catch(() => void (playingMode = undefined));
}

export const enterRecordingMode = () =>
  Platform.OS === 'android' ? pauseOtherApps() : setAudioMode({ allowsRecording: true });

/** Never rejects. */
export async function leaveRecordingMode(): Promise<void> {
  if (Platform.OS === 'android') return resumeOtherApps();
  await setIsAudioActiveAsync(false).catch(() => {}); // other apps stay lowered until the session is off
  await setAudioMode().catch(() => void (playingMode = undefined));
}

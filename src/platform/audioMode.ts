import { type AudioPlayer, createAudioPlayer, setAudioModeAsync, setIsAudioActiveAsync } from 'expo-audio';
import { Platform } from 'react-native';
import { microphone } from './audioSession';

/** Sounds play through the loudspeaker, also in silent mode and in the background. Other apps get quieter meanwhile. */
const setAudioMode = ({ allowsRecording = false, interruptionMode = 'duckOthers' as 'duckOthers' | 'doNotMix' } = {}) =>
  setAudioModeAsync({
    playsInSilentMode: true,
    shouldPlayInBackground: true,
    shouldRouteThroughEarpiece: false,
    interruptionMode,
    allowsRecording, // on iOS, players are quieter while this is on, and turning it off stops every recorder
  });

let isPlayingModeSet = false;

/** Never rejects. After a failure, `ensurePlayingMode` tries again. */
const setPlayingMode = () => setAudioMode().catch(() => void (isPlayingModeSet = false));

/** Sets the mode for players once. During a recording it does nothing: the end of a recording sets the same mode. */
export function ensurePlayingMode(): void {
  if (microphone.isOpen() || isPlayingModeSet) return;
  isPlayingModeSet = true;
  void setPlayingMode();
}

/** Removes a player before its release, or the library would keep it. Never throws, even for a player that is gone. */
export function disposePlayer(player: AudioPlayer): void {
  try {
    player.remove();
  } catch {
    // The player is removed already.
  }
  player.release();
}

/** An empty player, whose only purpose is `endIdleSession`. */
let idlePlayer: AudioPlayer | undefined;

/**
 * iOS: restores the volume of other apps. Pausing an empty player makes expo-audio end the audio session after 0.1 s,
 * unless another sound is playing. The library ignores videos in this check.
 */
export function endIdleSession(): void {
  if (Platform.OS === 'ios') (idlePlayer ??= createAudioPlayer()).pause();
}

/** An empty player that holds Android's audio focus: the library requests the focus only when a player starts. */
let focusHolder: AudioPlayer | undefined;

async function releaseAudioFocus() {
  await setIsAudioActiveAsync(false); // releases the focus, and forbids this app to play
  await setIsAudioActiveAsync(true); // allows it again
  if (focusHolder) disposePlayer(focusHolder);
  focusHolder = undefined;
}

/** Android: pauses other apps until `resumeOtherApps`, so that they aren't recorded. Never rejects. */
export async function pauseOtherApps(): Promise<void> {
  if (Platform.OS !== 'android') return;
  try {
    await setAudioMode({ interruptionMode: 'doNotMix' });
    await releaseAudioFocus(); // the current audio focus only makes other apps quieter
    focusHolder = createAudioPlayer();
    focusHolder.play();
  } catch {
    // The recording starts anyway, with the sound of other apps in it.
  }
}

/** Never rejects. */
export async function resumeOtherApps(): Promise<void> {
  if (Platform.OS !== 'android') return;
  await releaseAudioFocus().catch(() => {});
  await setPlayingMode();
}

/** For sound recordings. Videos need only `pauseOtherApps`: iOS sets the mode of the camera automatically. */
export const enterRecordingMode = () =>
  Platform.OS === 'android' ? pauseOtherApps() : setAudioMode({ allowsRecording: true });

/** Never rejects. */
export async function leaveRecordingMode(): Promise<void> {
  if (Platform.OS === 'android') return resumeOtherApps();
  await setIsAudioActiveAsync(false).catch(() => {}); // other apps stay quiet until the session is inactive
  await setPlayingMode();
}

import { AudioModule, type AudioRecorder, RecordingPresets } from 'expo-audio';
import { File } from 'expo-file-system';
import { AppState, Platform } from 'react-native';

import { enterRecordingMode, leaveRecordingMode } from './audioMode';
import { type MediaFile, mediaFile } from './mediaFile';
import { microphone } from './microphone';

export type Recording = {
  lengthMs(): number;
  stop(): Promise<MediaFile>;
  /** Drops what was recorded. */
  discard(): Promise<void>;
};

const { ios, android, ...general } = RecordingPresets.HIGH_QUALITY;
/** For a voice: a quarter of the data. */
const quality = { ...general, numberOfChannels: 1, sampleRate: 24_000, bitRate: 32_000 };

const LOOK_EVERY_MS = 500;

/**
 * Pauses all players first. Rejects without the permission, and while another recording runs. In the background the
 * phone holds the recording, and goes on with it when the app is back. `onCut`: a call has ended it for good; `stop` gives
 * what was recorded before.
 */
export async function startRecording(onCut?: () => void): Promise<Recording> {
  await microphone.open();
  let recorder: AudioRecorder | undefined;
  let lengthMs = 0;
  let ending: Promise<string | null> | undefined;
  let watch: ReturnType<typeof setInterval> | undefined;

  /** After a call an iPhone counts on, though it records no more. */
  const isCut = () => Platform.OS === 'ios' && recorder?.isRecording === false;
  const readLength = () => (isCut() ? lengthMs : (lengthMs = recorder?.getStatus().durationMillis ?? 0));

  /** Gives the microphone back, whether the recording can be used or not. */
  const end = async () => {
    clearInterval(watch);
    try {
      readLength();
      // Android answers with a status, which names no file when none could be written (stopped within a moment).
      const status = (await recorder?.stop()) as { url?: string } | undefined;
      return (status ? status.url : recorder?.uri) ?? null;
    } finally {
      recorder?.release();
      await leaveRecordingMode();
      microphone.close();
    }
  };

  try {
    await enterRecordingMode();
    // eslint-disable-next-line import/namespace -- the linter reads the library's browser half
    recorder = new AudioModule.AudioRecorder({ ...quality, ...(Platform.OS === 'ios' ? ios : android) });
    await recorder.prepareToRecordAsync();
    recorder.record();
    watch = setInterval(() => {
      readLength();
      if (isCut() && AppState.currentState === 'active') onCut?.();
    }, LOOK_EVERY_MS);
  } catch (failure) {
    await end().catch(() => {});
    throw failure;
  }

  return {
    lengthMs: () => (ending ? lengthMs : readLength()),
    async stop() {
      const uri = await (ending ??= end());
      if (!uri || !lengthMs) throw new Error('Nothing was recorded.');
      return { ...mediaFile(uri), seconds: lengthMs / 1000 };
    },
    async discard() {
      const uri = await (ending ??= end());
      if (uri) new File(uri).delete();
    },
  };
}

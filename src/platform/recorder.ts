import { AudioModule, type AudioRecorder, RecordingPresets } from 'expo-audio';
import { File } from 'expo-file-system';
import { AppState, Platform } from 'react-native';

import { enterRecordingMode, leaveRecordingMode } from './audioMode';
import { type MediaFile, mediaFile } from './mediaFile';
import { microphone } from './audioSession';

export type Recording = {
  lengthMs(): number;
  stop(): Promise<MediaFile>;
  /** Stops and deletes the recording. */
  discard(): Promise<void>;
};

const { ios, android, ...common } = RecordingPresets.HIGH_QUALITY;
/** Settings for speech: a quarter of the default file size. */
const SPEECH_QUALITY = { ...common, numberOfChannels: 1, sampleRate: 24_000, bitRate: 32_000 };

const CHECK_INTERVAL_MS = 500;

/**
 * Pauses all players and starts a recording. Rejects without the permission, and while another recording is running.
 * In the background the recording pauses until the app resumes. `onCut`: a phone call has ended the recording; `stop`
 * returns the part before the call.
 */
export async function startRecording(onCut?: () => void): Promise<Recording> {
  await microphone.open();
  let recorder: AudioRecorder | undefined;
  let lengthMs = 0;
  let ending: Promise<string | null> | undefined;
  let checkTimer: ReturnType<typeof setInterval> | undefined;

  /** After a phone call, iOS keeps counting although it has stopped recording. */
  const isCut = () => Platform.OS === 'ios' && recorder?.isRecording === false;
  const readLength = () => (isCut() ? lengthMs : (lengthMs = recorder?.getStatus().durationMillis ?? 0));

  /** Releases the microphone, also if the recording has failed. */
  const endRecording = async () => {
    clearInterval(checkTimer);
    try {
      readLength();
      // Android returns a status. It has no `url` if the recording was too short to be written.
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
    // eslint-disable-next-line import/namespace -- the linter reads the library's browser version
    recorder = new AudioModule.AudioRecorder({ ...SPEECH_QUALITY, ...(Platform.OS === 'ios' ? ios : android) });
    await recorder.prepareToRecordAsync();
    recorder.record();
    checkTimer = setInterval(() => {
      readLength();
      if (isCut() && AppState.currentState === 'active') onCut?.();
    }, CHECK_INTERVAL_MS);
  } catch (failure) {
    await endRecording().catch(() => {});
    throw failure;
  }

  return {
    lengthMs: () => (ending ? lengthMs : readLength()),
    async stop() {
      const uri = await (ending ??= endRecording());
      if (!uri || !lengthMs) throw new Error('Nothing was recorded.');
      return { ...mediaFile(uri), seconds: lengthMs / 1000 };
    },
    async discard() {
      const uri = await (ending ??= endRecording());
      if (uri) new File(uri).delete();
    },
  };
}

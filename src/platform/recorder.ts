import { AudioModule, RecordingPresets, requestRecordingPermissionsAsync } from 'expo-audio';
import { File } from 'expo-file-system';
import { Platform } from 'react-native';

import { setAudioMode } from './audioMode';
import { type MediaFile, mediaFile } from './mediaFile';

export type Recording = {
  lengthMs(): number;
  stop(): Promise<MediaFile>;
  /** Drops what was recorded. */
  discard(): Promise<void>;
};

const quality = RecordingPresets.HIGH_QUALITY;

/** Rejects without microphone. */
export async function startRecording(): Promise<Recording> {
  const { granted } = await requestRecordingPermissionsAsync();
  if (!granted) throw new Error('The microphone may not be used.');

  await setAudioMode({ recording: true });
  // eslint-disable-next-line import/namespace -- the linter reads the library's browser half
  const recorder = new AudioModule.AudioRecorder({ ...quality, ...quality[Platform.OS === 'ios' ? 'ios' : 'android'] });
  let lengthMs = 0;
  let ending: Promise<string | null> | undefined;

  /** Gives the microphone back, whether the recording can be used or not. */
  const end = async () => {
    try {
      lengthMs = recorder.getStatus().durationMillis;
      await recorder.stop();
      return recorder.uri;
    } finally {
      recorder.release();
      await setAudioMode({ recording: false }).catch(() => {});
    }
  };

  try {
    await recorder.prepareToRecordAsync();
    recorder.record();
  } catch (failure) {
    await end().catch(() => {});
    throw failure;
  }

  return {
    lengthMs: () => (ending ? lengthMs : recorder.getStatus().durationMillis),
    async stop() {
      const uri = await (ending ??= end());
      if (!uri) throw new Error('Nothing was recorded.');
      return { ...mediaFile(uri), seconds: lengthMs / 1000 };
    },
    async discard() {
      const uri = await (ending ??= end());
      if (uri) new File(uri).delete();
    },
  };
}

import { mediaFile } from './mediaFile';
import { microphone } from './audioSession';
import type { Recording } from './recorder';
import { endStream, recordStream } from './web/recordStream';

export type { Recording };

async function recordMicrophone() {
  await microphone.open();
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    return { stream, recording: recordStream(stream, 'audio') };
  } catch (failure) {
    microphone.close();
    throw failure;
  }
}

export async function startRecording(): Promise<Recording> {
  const { stream, recording } = await recordMicrophone();
  const startedAt = performance.now();
  let lengthMs: number | undefined;
  let uri: string | undefined;

  const endRecording = () => {
    if (lengthMs !== undefined) return lengthMs;
    lengthMs = Math.round(performance.now() - startedAt);
    recording.stop();
    endStream(stream);
    microphone.close();
    return lengthMs;
  };
  return {
    lengthMs: () => lengthMs ?? Math.round(performance.now() - startedAt),
    async stop() {
      const seconds = endRecording() / 1000;
      const sound = await recording.result;
      if (sound.size === 0) throw new Error('Nothing was recorded.');
      uri ??= URL.createObjectURL(sound);
      return { ...mediaFile(uri, { mimeType: sound.type }), bytes: sound.size, seconds };
    },
    async discard() {
      endRecording();
      if (uri) URL.revokeObjectURL(uri);
    },
  };
}

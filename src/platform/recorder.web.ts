import { mediaFile } from './mediaFile';
import type { Recording } from './recorder';
import { endStream, recordStream } from './web/recordStream';

export type { Recording };

export async function startRecording(): Promise<Recording> {
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: true });
  const recording = recordStream(microphone, 'audio');
  const startedAt = performance.now();
  let lengthMs: number | undefined;
  let uri: string | undefined;

  const end = () => {
    lengthMs ??= Math.round(performance.now() - startedAt);
    recording.stop();
    endStream(microphone);
    return lengthMs;
  };
  return {
    lengthMs: () => lengthMs ?? Math.round(performance.now() - startedAt),
    async stop() {
      const seconds = end() / 1000;
      const sound = await recording.result;
      uri ??= URL.createObjectURL(sound);
      return { ...mediaFile(uri, { mimeType: sound.type }), bytes: sound.size, seconds };
    },
    async discard() {
      end();
      if (uri) URL.revokeObjectURL(uri);
    },
  };
}

export type StreamRecording = { result: Promise<Blob>; stop(): void };

/** Records a stream, as MPEG-4 if the browser supports it. If the recorder can't be created, the stream is stopped. */
export function recordStream(stream: MediaStream, kind: 'audio' | 'video'): StreamRecording {
  try {
    const type = [`${kind}/mp4`, `${kind}/webm`].find((each) => MediaRecorder.isTypeSupported(each));
    const recorder = new MediaRecorder(stream, { mimeType: type });
    const parts: Blob[] = [];
    const result = new Promise<Blob>((resolve, reject) => {
      recorder.ondataavailable = ({ data }) => parts.push(data);
      recorder.onerror = () => reject(new Error('The recording failed.'));
      recorder.onstop = () => resolve(new Blob(parts, { type }));
    });
    recorder.start();
    return {
      result,
      stop() {
        if (recorder.state !== 'inactive') recorder.stop();
      },
    };
  } catch (failure) {
    endStream(stream);
    throw failure;
  }
}

export function endStream(stream: MediaStream | null): void {
  stream?.getTracks().forEach((track) => track.stop());
}

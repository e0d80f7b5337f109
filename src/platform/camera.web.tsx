import { type ReactElement, useEffect, useImperativeHandle, useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import type { CameraHandle, CameraProps } from './camera';
import { mediaFile } from './mediaFile';
import { readMedia } from './mediaInfo';
import { frameStream, magnification, takeFrame } from './web/cameraFrames';
import { startMedia } from './web/mediaElement';
import { type StreamRecording, endStream, recordStream } from './web/recordStream';

export type { CameraHandle, CameraProps };

/** A camera preview for browsers. The phones' library can't record videos there, and may not release the camera. */
export function CameraView({ ref, side, zoom, onReady, onCode, style }: CameraProps): ReactElement {
  const preview = useRef<HTMLVideoElement>(null);
  const activeRecording = useRef<{ stop: () => void; cancel: () => void } | null>(null);
  const latest = useRef({ zoom, onReady });
  useEffect(() => {
    latest.current = { zoom, onReady };
  });

  useEffect(() => {
    const video = preview.current;
    let camera: MediaStream | null = null;
    let left = false;
    navigator.mediaDevices
      .getUserMedia({ video: { facingMode: side === 'back' ? 'environment' : 'user', aspectRatio: 16 / 9 } })
      .then((stream) => {
        if (left || !video) return endStream(stream);
        camera = stream;
        video.srcObject = stream;
        video.onloadeddata = () => latest.current.onReady();
        startMedia(video);
      })
      .catch(() => {}); // without a camera the preview stays black
    return () => {
      left = true;
      activeRecording.current?.cancel();
      endStream(camera);
      if (video) video.srcObject = null;
    };
  }, [side]);

  useImperativeHandle(ref, () => {
    const readyPreview = () => {
      const video = preview.current;
      if (!video?.videoWidth) throw new Error('The camera is not ready.');
      return video;
    };
    return {
      async takePicture(quality) {
        const video = readyPreview();
        const picture = await takeFrame(video, latest.current.zoom, quality);
        const file = mediaFile(URL.createObjectURL(picture), { mimeType: picture.type });
        return { ...file, bytes: picture.size, width: video.videoWidth, height: video.videoHeight };
      },
      async record(onBegun) {
        if (activeRecording.current) throw new Error('A recording runs already.');
        const video = readyPreview();
        let recording: StreamRecording | undefined;
        let failure: string | undefined; // the reason why there is no video
        activeRecording.current = {
          stop() {
            if (recording) recording.stop();
            else failure = 'The recording was stopped before it began.';
          },
          cancel() {
            failure = 'The camera was left.';
            recording?.stop();
          },
        };
        let frames: MediaStream | null = null;
        let microphone: MediaStream | null = null;
        try {
          microphone = await navigator.mediaDevices.getUserMedia({ audio: true });
          if (failure) throw new Error(failure);
          frames = frameStream(video, () => latest.current.zoom);
          recording = recordStream(new MediaStream([...frames.getTracks(), ...microphone.getTracks()]), 'video');
          onBegun?.();
          const result = await recording.result;
          if (failure) throw new Error(failure);
          return await readMedia(URL.createObjectURL(result));
        } finally {
          activeRecording.current = null;
          endStream(frames);
          endStream(microphone);
        }
      },
      stopRecording: () => activeRecording.current?.stop(),
    };
  }, []);

  const scale = magnification(zoom);
  return (
    <View style={[styles.frame, style]}>
      <video
        ref={preview}
        muted
        playsInline
        style={{
          position: 'absolute',
          width: '100%',
          height: '100%',
          objectFit: 'cover',
          transform: `scale(${side === 'front' ? -scale : scale}, ${scale})`,
        }}
      />
      {/* A browser doesn't read QR codes: their text is typed instead. */}
      {onCode && (
        <TextInput
          placeholder="QR"
          style={styles.code}
          onSubmitEditing={({ nativeEvent }) => onCode(nativeEvent.text)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', backgroundColor: 'black' },
  code: {
    position: 'absolute',
    left: 16,
    right: 16,
    bottom: 16,
    padding: 12,
    borderRadius: 10,
    backgroundColor: 'white',
  },
});

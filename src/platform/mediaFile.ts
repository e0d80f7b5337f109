/** A file of the phone, wherever it comes from: the library, the camera, the microphone or another app. */
export type MediaFile = {
  kind: 'image' | 'video' | 'audio' | 'document';
  uri: string;
  name: string;
  mimeType: string;
  /** Without the dot. */
  extension: string;
  bytes?: number;
  width?: number;
  height?: number;
  seconds?: number;
  /** Address of a picture of a video. */
  still?: string;
};

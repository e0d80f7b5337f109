/** A local file from the photo library, the camera, the microphone or another app. */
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
  /** The address of a video's thumbnail. */
  thumbnail?: string;
  /** The time when the picker was opened. Files are shown in this order. */
  askedAt?: number;
};

const mimeTypes: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  heic: 'image/heic',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  '3gp': 'video/3gpp',
  mkv: 'video/x-matroska',
  m4a: 'audio/mp4',
  mp3: 'audio/mpeg',
  aac: 'audio/aac',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  weba: 'audio/webm',
  pdf: 'application/pdf',
  txt: 'text/plain',
};

/** Fills in the missing properties of a file from its address, name and MIME type. */
export function mediaFile(uri: string, known: { name?: string | null; mimeType?: string | null } = {}): MediaFile {
  let mimeType = known.mimeType?.split(';')[0]?.toLowerCase() ?? '';
  let name = known.name || (/^(data|blob):/.test(uri) ? '' : lastSegment(uri));
  let extension = /\.(\w+)$/.exec(name)?.[1] ?? '';

  mimeType ||= mimeTypes[extension.toLowerCase()] ?? 'application/octet-stream';
  const category = mimeType === 'image/svg+xml' ? 'document' : mimeType.split('/')[0]; // phones can't display SVG
  const kind = category === 'image' || category === 'video' || category === 'audio' ? category : 'document';
  if (!extension) {
    extension = Object.keys(mimeTypes).find((key) => mimeTypes[key] === mimeType) ?? '';
    name = [name || kind, extension].filter(Boolean).join('.');
  }
  return { kind, uri, name, mimeType, extension };
}

/** True if the user has chosen `file` after `than`: they may arrive in another order. False if a time is unknown. */
export const isNewerChoice = (file: MediaFile | undefined, than: MediaFile) =>
  file?.askedAt !== undefined && than.askedAt !== undefined && file.askedAt > than.askedAt;

/** Inserts a file in the order in which the user has chosen them. */
export function withFile<File extends MediaFile>(files: File[], file: File): File[] {
  let index = files.length;
  while (isNewerChoice(files[index - 1], file)) index--;
  return [...files.slice(0, index), file, ...files.slice(index)];
}

function lastSegment(uri: string): string {
  const segment = uri.slice(uri.lastIndexOf('/') + 1);
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}

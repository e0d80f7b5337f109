export const image_extensions = ['jpeg', 'jpg', 'png', 'gif', 'tif', 'svg'];
export const audio_extensions = ['mp3', 'wma', 'ogg', 'aac', 'flac', 'alac', 'aiff', 'pcm'];
export const video_extensions = ['mp4', 'mov', 'avi', 'flv', 'wmv', 'mpeg', 'mkv', 'asf', 'vob', 'ts'];
export const excel_extensions = ['xlsx', 'xls', 'xlsm', 'xlsb', 'xltx', 'xltm', 'xlt', 'xlam'];
export const word_extensions = ['docx', 'doc', 'docm', 'dot', 'dotm', 'dotx'];
export const powerpoint_extensions = ['ppt', 'pptx', 'pptm', 'ptom', 'pot', 'ppsx'];
export const access_extensions = ['mdb', 'accdb'];

const kinds = [
  ['image', image_extensions],
  ['audio', audio_extensions],
  ['video', video_extensions],
  ['excel', excel_extensions],
  ['word', word_extensions],
  ['powerpoint', powerpoint_extensions],
  ['access', access_extensions],
] as const;

export type FileKind = (typeof kinds)[number][0];

/** Detects the kind by the file extension, ignoring case. SVG doesn't count as a picture: phones can't display it. */
export function fileKind(name: string): FileKind | null {
  const extension = /\.([^.]*)$/.exec(name)?.[1]?.toLowerCase() ?? '';
  if (extension === 'svg') return null;
  return kinds.find(([, extensions]) => extensions.includes(extension))?.[0] ?? null;
}

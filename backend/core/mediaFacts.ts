import { extname } from 'node:path';

export interface MediaFacts {
  kind: 'image' | 'video' | 'audio' | 'document';
  mime: string;
  extension: string;
  size: number;
  width: number | null;
  height: number | null;
  /** Seconds. */
  duration: number | null;
}

const MIMES: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  heic: 'image/heic',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  m4a: 'audio/mp4',
  mp3: 'audio/mpeg',
  aac: 'audio/aac',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  weba: 'audio/webm',
  caf: 'audio/x-caf',
  pdf: 'application/pdf',
  txt: 'text/plain',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
};

export function mimeOf(extension: string): string {
  return MIMES[extension.toLowerCase()] ?? 'application/octet-stream';
}

/** Detects the type from the content, then from the file name, since phones may send only `image/*`. */
export function readMedia(content: Buffer, filename: string, mime: string): MediaFacts {
  const extension = extensionByContent(content) ?? extensionByName(filename, mime);
  const type = mimeOf(extension);
  const kind = /^(image|video|audio)\//.exec(type)?.[1] as MediaFacts['kind'] | undefined;
  const measures = kind === 'image' ? imageSize(content, extension) : movieFacts(content, extension);
  return {
    kind: kind ?? 'document',
    mime: type,
    extension,
    size: content.length,
    width: null,
    height: null,
    duration: null,
    ...measures,
  };
}

/** Each format has a fixed text or number at the start of its files. */
function extensionByContent(content: Buffer): string | null {
  const start = content.toString('latin1', 0, 12);
  if (start.startsWith('\xff\xd8\xff')) return 'jpg';
  if (start.startsWith('\x89PNG')) return 'png';
  if (start.startsWith('GIF8')) return 'gif';
  if (start.startsWith('%PDF')) return 'pdf';
  if (start.startsWith('RIFF')) return start.endsWith('WEBP') ? 'webp' : start.endsWith('WAVE') ? 'wav' : null;
  if (start.startsWith('OggS')) return 'ogg';
  if (start.startsWith('caff')) return 'caf';
  if (start.startsWith('ID3') || /^\xff[\xfa\xfb\xf2\xf3]/.test(start)) return 'mp3';
  if (/^\xff[\xf0\xf1\xf8\xf9]/.test(start)) return 'aac';
  // A video codec in a WebM file has a name such as `V_VP9`.
  if (start.startsWith('\x1a\x45\xdf\xa3')) return content.includes('V_') ? 'webm' : 'weba';
  if (start.slice(4, 8) !== 'ftyp') return null;
  const brand = start.slice(8, 12);
  if (/^(hei|hev|mif1|msf1)/.test(brand)) return 'heic';
  if (!content.includes('vide')) return 'm4a'; // without a video track
  return brand === 'qt  ' ? 'mov' : 'mp4';
}

function extensionByName(filename: string, mime: string): string {
  const named = extname(filename).slice(1).toLowerCase();
  if (/^[a-z0-9]{1,8}$/.test(named)) return named;
  const subtype = mime.split('/')[1] ?? ''; // phones derive types from the extension: `image/jpg`, `audio/m4a`
  return Object.keys(MIMES).find((extension) => MIMES[extension] === mime || extension === subtype) ?? 'bin';
}

type Size = { width: number; height: number };

/** Reads the size from its place in the header of each format. */
function imageSize(content: Buffer, extension: string): Size | null {
  if (extension === 'png' && content.length > 24) {
    return { width: content.readUInt32BE(16), height: content.readUInt32BE(20) };
  }
  if (extension === 'gif' && content.length > 10) {
    return { width: content.readUInt16LE(6), height: content.readUInt16LE(8) };
  }
  if (extension === 'webp' && content.length > 30) return webpSize(content);
  if (extension !== 'jpg') return null;
  // A JPEG consists of blocks with a length. The frame block (C0 to CF, except C4, C8 and CC) contains the size.
  for (let block = 2; block + 9 < content.length; block += 2 + content.readUInt16BE(block + 2)) {
    const marker = content.readUInt16BE(block);
    if (marker >= 0xffc0 && marker <= 0xffcf && ![0xffc4, 0xffc8, 0xffcc].includes(marker)) {
      return { width: content.readUInt16BE(block + 7), height: content.readUInt16BE(block + 5) };
    }
  }
  return null;
}

/** The three kinds of WebP: extended, lossy and lossless. The masks keep the 14 bits of a size. */
function webpSize(content: Buffer): Size | null {
  const format = content.toString('latin1', 12, 16);
  if (format === 'VP8X') return { width: content.readUIntLE(24, 3) + 1, height: content.readUIntLE(27, 3) + 1 };
  if (format === 'VP8 ') return { width: content.readUInt16LE(26) & 0x3fff, height: content.readUInt16LE(28) & 0x3fff };
  const bits = content.readUInt32LE(21);
  return { width: (bits & 0x3fff) + 1, height: ((bits >> 14) & 0x3fff) + 1 };
}

/**
 * The duration and picture size of an MPEG-4 file. Its `mvhd` box contains the duration, and each track has a `tkhd` box
 * with its picture size. Version 1 of these boxes has longer fields than version 0.
 */
function movieFacts(content: Buffer, extension: string): Partial<MediaFacts> | null {
  if (!['mp4', 'mov', 'm4a'].includes(extension)) return null;
  const facts: Partial<MediaFacts> = {};
  const movie = content.indexOf('mvhd') + 4;
  if (movie >= 4 && movie + 32 < content.length) {
    const isVersion1 = content[movie] === 1;
    const unitsPerSecond = content.readUInt32BE(movie + (isVersion1 ? 20 : 12));
    const units = isVersion1 ? Number(content.readBigUInt64BE(movie + 24)) : content.readUInt32BE(movie + 16);
    if (unitsPerSecond > 0) facts.duration = Math.round((units / unitsPerSecond) * 100) / 100;
  }
  for (let track = content.indexOf('tkhd'); track >= 0; track = content.indexOf('tkhd', track + 4)) {
    const size = track + 4 + (content[track + 4] === 1 ? 88 : 76);
    if (size + 8 > content.length) break;
    const [width, height] = [content.readUInt16BE(size), content.readUInt16BE(size + 4)];
    if (width > 0 && height > 0) return { ...facts, width, height }; // an audio track has none
  }
  return facts;
}

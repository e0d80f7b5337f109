import { copyName } from './copyName';
import type { Download, DownloadResult } from './downloads';
import { mediaFile } from './mediaFile';
import { readBlob, saveBlob } from './web/blobs';

export type { Download, DownloadResult };

export async function download(address: string, _options: Download): Promise<DownloadResult> {
  const name = copyName(address);
  if (!name) throw new Error('This address gives no file name.');
  saveBlob(await readBlob(address), name);
  return 'saved';
}

export async function saveToLibrary(uri: string): Promise<'saved' | 'refused'> {
  const blob = await readBlob(uri);
  saveBlob(blob, mediaFile(uri, { mimeType: blob.type }).name);
  return 'saved';
}

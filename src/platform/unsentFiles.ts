import { fileSize } from './files';
import { isRemote } from './isRemote';
import { deviceStore, keyValueStore } from './keyValueStore';
import type { MediaFile } from './mediaFile';
import { unsentFolder } from './unsentFolder';

// Files that are not uploaded yet. The system may delete the files of pickers and recorders when the app ends. Their
// copies here stay as long as a stored value refers to them.

const nameIn = (uri: string) => /unsent-[\w-]+(\.\w+)?$/.exec(uri)?.[0];

/** Copies made or used in this run. The value that refers to them may not be stored yet. */
const fresh = new Set<string>();

/** Returns the address of the copy. On a full phone, the original is used and the incomplete copy is deleted. */
async function copyToUnsentFolder(uri: string, extension: string): Promise<string> {
  if (isRemote(uri)) return uri;
  const existingName = nameIn(uri);
  const name =
    existingName ?? `unsent-${Date.now()}-${Math.random().toString(36).slice(2)}${extension && `.${extension}`}`;
  fresh.add(name);
  const createCopy = () => unsentFolder.put(name, uri).catch(() => unsentFolder.remove(name));
  const copy = await (existingName ? unsentFolder.find(name) : createCopy()).catch(() => null);
  return copy || uri;
}

async function locate(uri: string): Promise<string | null> {
  const name = nameIn(uri);
  if (isRemote(uri)) return uri;
  return (name ? unsentFolder.find(name) : fileSize(uri).then(() => uri)).catch(() => null);
}

/**
 * Copies a file into a permanent folder. Store the result, and `deleteFile` it after the upload. A file that is kept
 * already is not copied again.
 */
export async function keepFile(file: MediaFile): Promise<MediaFile> {
  const uri = await copyToUnsentFolder(file.uri, file.extension);
  return file.thumbnail
    ? { ...file, uri, thumbnail: await copyToUnsentFolder(file.thumbnail, 'jpg') }
    : { ...file, uri };
}

/** Finds a kept file after a restart, when its address may have changed. Null if it no longer exists. */
export async function findFile(file: MediaFile): Promise<MediaFile | null> {
  const uri = await locate(file.uri);
  if (!uri) return null;
  return file.thumbnail ? { ...file, uri, thumbnail: (await locate(file.thumbnail)) ?? undefined } : { ...file, uri };
}

export async function deleteFile({ uri, thumbnail = '' }: MediaFile): Promise<void> {
  const names = [uri, thumbnail].map(nameIn).filter((name) => name !== undefined);
  await Promise.allSettled(names.map(unsentFolder.remove));
}

/** Returns a function that checks whether any stored value contains a file name, encoded or not. */
export function findStored(): (name: string) => boolean {
  const texts = [keyValueStore, deviceStore].flatMap((store) => store.keys().map((key) => store.text(key) ?? ''));
  return (name) => {
    const forms = new Set([name, encodeURIComponent(name), encodeURI(name).replace(/[?#]/g, encodeURIComponent)]);
    return texts.some((text) => [...forms].some((form) => text.includes(form)));
  };
}

/** Deletes copies that no stored value refers to. After the end of a session, this includes copies made in this run. */
export async function sweepUnsentFiles({ hasSessionEnded = false } = {}): Promise<void> {
  if (!keyValueStore.isReadable()) return; // the values that refer to the copies are unknown
  if (hasSessionEnded) fresh.clear();
  const earlier = (await unsentFolder.names()).filter((name) => !fresh.has(name));
  if (earlier.length === 0) return;
  const isStored = findStored();
  const unused = earlier.filter((name) => !isStored(name));
  await Promise.allSettled(unused.map(unsentFolder.remove));
}

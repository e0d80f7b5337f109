import { fileSize } from './files';
import { isRemote } from './isRemote';
import { asideStore, keyValueStore } from './keyValueStore';
import type { MediaFile } from './mediaFile';
import { unsentFolder } from './unsentFolder';

// Files that the back end doesn't have yet. What a picker or a recorder gives may vanish with the app; their copies here
// stay as long as a stored value names them.

const nameIn = (uri: string) => /unsent-[\w-]+(\.\w+)?$/.exec(uri)?.[0];

/** In use in this run: what names them may not be stored yet. */
const fresh = new Set<string>();

async function put(uri: string, extension: string): Promise<string> {
  if (isRemote(uri)) return uri;
  const kept = nameIn(uri);
  const name = kept ?? `unsent-${Date.now()}-${Math.random().toString(36).slice(2)}${extension && `.${extension}`}`;
  fresh.add(name);
  // Without room for a copy it leaves as it is, and what there is of the copy goes.
  const copied = () => unsentFolder.put(name, uri).catch(() => unsentFolder.remove(name));
  const copy = await (kept ? unsentFolder.find(name) : copied()).catch(() => null);
  return copy || uri;
}

async function look(uri: string): Promise<string | null> {
  const name = nameIn(uri);
  if (isRemote(uri)) return uri;
  return (name ? unsentFolder.find(name) : fileSize(uri).then(() => uri)).catch(() => null);
}

/**
 * The same file, but its copy in a folder of the app's own. Store that, and `drop` it when it has arrived. Kept already,
 * it stays where it is.
 */
export async function keep(file: MediaFile): Promise<MediaFile> {
  const uri = await put(file.uri, file.extension);
  return file.still ? { ...file, uri, still: await put(file.still, 'jpg') } : { ...file, uri };
}

/** A kept file in a later run of the app, where its address may be another; null when it has gone. */
export async function find(file: MediaFile): Promise<MediaFile | null> {
  const uri = await look(file.uri);
  if (!uri) return null;
  return file.still ? { ...file, uri, still: (await look(file.still)) ?? undefined } : { ...file, uri };
}

export async function drop({ uri, still = '' }: MediaFile): Promise<void> {
  const names = [uri, still].map(nameIn).filter((name) => name !== undefined);
  await Promise.allSettled(names.map(unsentFolder.remove));
}

/** Tells of a file's name whether a stored value names it; addresses bear it encoded. */
export function findStored(): (name: string) => boolean {
  const texts = [keyValueStore, asideStore].flatMap((store) => store.keys().map((key) => store.text(key) ?? ''));
  return (name) => {
    const forms = new Set([name, encodeURIComponent(name), encodeURI(name).replace(/[?#]/g, encodeURIComponent)]);
    return texts.some((text) => [...forms].some((form) => text.includes(form)));
  };
}

/** Deletes what no stored value names any more. Once a session has ended, nothing else is in use. */
export async function sweepUnsentFiles({ hasSessionEnded = false } = {}): Promise<void> {
  if (hasSessionEnded) fresh.clear();
  const earlier = (await unsentFolder.names()).filter((name) => !fresh.has(name));
  if (earlier.length === 0) return;
  const isStored = findStored();
  const left = earlier.filter((name) => !isStored(name));
  await Promise.allSettled(left.map(unsentFolder.remove));
}

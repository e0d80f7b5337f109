import { basename } from 'node:path';
import type { StoredMedia } from '../core/Media';
import type { State } from '../state';
import { media } from './content/media';

/** A file of the seeds with its name, and the still of a video. */
export function seedFile(state: State, path: string): StoredMedia {
  const still = media.find((one) => one.path === path)?.still;
  return state.media.seed(path, { filename: basename(path), thumbnail: still ? state.media.seedUrl(still) : null });
}

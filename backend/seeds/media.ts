import { basename } from 'node:path';
import type { StoredMedia } from '../core/Media';
import type { State } from '../state';
import { media } from './content/media';

/** A seed file with its name, and a preview picture for a video. `details` overrides both. */
export function seedMedia(state: State, path: string, details: Partial<StoredMedia> = {}): StoredMedia {
  const still = media.find((file) => file.path === path)?.still;
  const thumbnail = still ? state.media.seedUrl(still) : null;
  return state.media.seed(path, { filename: basename(path), thumbnail, ...details });
}

import { createStore, type StoreApi } from 'zustand/vanilla';
import { perSession } from '@/core/session/perSession';
import { storage } from '@/core/storage/storage';
import { storyBackgroundColors } from '@/core/theme/opinionBackgroundColors';
import type { MediaFile } from '@/platform/mediaFile';
import type { StoryPayload } from '@/publishing/payloads';
import { publishStory } from '@/publishing/publishStory';

/** The story being made. Whom it is for is kept by the phone, for the next ones too. */
export type StoryDraft = Omit<StoryPayload, 'isPrivate'>;

const nothing = { text: '', attachment: null };

export const createDraft = (): StoreApi<StoryDraft> =>
  createStore<StoryDraft>(() => ({ ...nothing, background: storyBackgroundColors[0]! }));

/** A picture or a video. */
export type ArrivedMedia = {
  draft: StoreApi<StoryDraft>;
  /** Just taken: it lies nowhere else. */
  isShot: boolean;
  /** Its editor was closed by the back button. */
  isWaiting: boolean;
};

/** The stories being made, until they are published, thrown away, or the session ends. */
export const begunStories = perSession(() => ({
  written: createDraft(),
  arrived: createStore<ArrivedMedia[]>(() => []),
}));

const clearDraft = (draft: StoreApi<StoryDraft>) => draft.setState(nothing);

/**
 * The story of a picture or a video. Words that were left before become its caption; those that belong to a sound, are
 * being written or wait since an earlier visit stay where they are.
 */
export function draftWithMedia(
  attachment: MediaFile,
  written: StoreApi<StoryDraft>,
  isApart: boolean,
): StoreApi<StoryDraft> {
  const { text, background, attachment: sound } = written.getState();
  const staysThere = isApart || sound !== null;
  if (!staysThere) clearDraft(written);
  return createStore<StoryDraft>(() => ({ text: staysThere ? '' : text, background, attachment }));
}

export const isEmptyStory = ({ text, attachment }: StoryDraft) => !attachment && text.trim() === '';

/** Begins the next story, in the same colour. A second press finds nothing to publish. */
export function createStory(draft: StoreApi<StoryDraft>): void {
  const story = draft.getState();
  if (isEmptyStory(story)) return;
  clearDraft(draft);
  void publishStory({ ...story, isPrivate: storage.privacyStory.get() ?? false });
}

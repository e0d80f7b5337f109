import { createStore, type StoreApi } from 'zustand/vanilla';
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

/** The story of a picture or a video. One that was just taken lies nowhere else. */
export type ArrivedMedia = { draft: StoreApi<StoryDraft>; isShot: boolean };

const clearDraft = (draft: StoreApi<StoryDraft>) => draft.setState(nothing);

/**
 * The story of a picture or a video. Words that were left before become its caption; those that belong to a sound, or
 * are being written, stay where they are.
 */
export function draftWithMedia(
  attachment: MediaFile,
  written: StoreApi<StoryDraft>,
  isWriting: boolean,
): StoreApi<StoryDraft> {
  const { text, background, attachment: sound } = written.getState();
  const staysThere = isWriting || sound !== null;
  if (!staysThere) clearDraft(written);
  return createStore<StoryDraft>(() => ({ text: staysThere ? '' : text, background, attachment }));
}

/** Gives back the words that the text story handed over as a caption, when that picture or video is thrown away. */
export function returnWords({ draft }: ArrivedMedia, written: StoreApi<StoryDraft>): void {
  if (isEmptyStory(written.getState())) written.setState({ text: draft.getInitialState().text });
}

export const isEmptyStory = ({ text, attachment }: StoryDraft) => !attachment && text.trim() === '';

/** Begins the next story, in the same colour. A second press finds nothing to publish. */
export function createStory(draft: StoreApi<StoryDraft>): void {
  const story = draft.getState();
  if (isEmptyStory(story)) return;
  clearDraft(draft);
  void publishStory({ ...story, isPrivate: storage.privacyStory.get() ?? false });
}

import { createStore, type StoreApi } from 'zustand/vanilla';
import { storage } from '@/core/storage/storage';
import { storyBackgroundColors } from '@/core/theme/opinionBackgroundColors';
import type { MediaFile } from '@/platform/mediaFile';
import type { StoryPayload } from '@/publishing/payloads';
import { publishStory } from '@/publishing/publishStory';

/** A story that the user is creating. The audience is not part of it: it is stored for all further stories. */
export type StoryDraft = Omit<StoryPayload, 'isPrivate'>;

const emptyContent = { text: '', attachment: null };

export const createDraft = (): StoreApi<StoryDraft> =>
  createStore<StoryDraft>(() => ({ ...emptyContent, background: storyBackgroundColors[0]! }));

/** The draft of a picked picture or video. `isFromCamera`: taken with the camera, so the draft holds the only copy. */
export type ArrivedMedia = { draft: StoreApi<StoryDraft>; isFromCamera: boolean };

const clearDraft = (draft: StoreApi<StoryDraft>) => draft.setState(emptyContent);

/**
 * Creates the draft of a picture or a video. The text of a half-written text story becomes its caption, unless that
 * story has a sound or the user is still writing it.
 */
export function draftWithMedia(
  attachment: MediaFile,
  textStory: StoreApi<StoryDraft>,
  { isWriting }: { isWriting: boolean },
): StoreApi<StoryDraft> {
  const { text, background, attachment: sound } = textStory.getState();
  const keepsText = isWriting || sound !== null;
  if (!keepsText) clearDraft(textStory);
  return createStore<StoryDraft>(() => ({ text: keepsText ? '' : text, background, attachment }));
}

/**
 * When the user discards a picture or video, the text with which its caption began returns to the text story. A newer
 * text story is not replaced.
 */
export function returnCaption({ draft }: Pick<ArrivedMedia, 'draft'>, textStory: StoreApi<StoryDraft>): void {
  if (isEmptyStory(textStory.getState())) textStory.setState({ text: draft.getInitialState().text });
}

export const isEmptyStory = ({ text, attachment }: StoryDraft) => !attachment && text.trim() === '';

/** Publishes the story and empties the draft, so that a second press does nothing. The draft keeps its colour. */
export function createStory(draft: StoreApi<StoryDraft>): void {
  const story = draft.getState();
  if (isEmptyStory(story)) return;
  clearDraft(draft);
  void publishStory({ ...story, isPrivate: storage.privacyStory.get() ?? false });
}

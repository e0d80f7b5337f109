import { createStore, type StoreApi } from 'zustand/vanilla';
import { storage } from '@/core/storage/storage';
import { storyBackgroundColors } from '@/core/theme/opinionBackgroundColors';
import type { StoryPayload } from '@/publishing/payloads';
import { publishStory } from '@/publishing/publishStory';

/** The story being made. Whom it is for is kept by the phone, for the next ones too. */
export type StoryDraft = Omit<StoryPayload, 'isPrivate'>;

const nothing = { text: '', attachment: null };

export const createDraft = (): StoreApi<StoryDraft> =>
  createStore<StoryDraft>(() => ({ ...nothing, background: storyBackgroundColors[0]! }));

export const clearDraft = (draft: StoreApi<StoryDraft>) => draft.setState(nothing);

export const isEmpty = ({ text, attachment }: StoryDraft) => !attachment && text.trim() === '';

/** Begins the next story, in the same colour. A second press finds nothing to publish. */
export function handOver(draft: StoreApi<StoryDraft>): void {
  const story = draft.getState();
  if (isEmpty(story)) return;
  clearDraft(draft);
  void publishStory({ ...story, isPrivate: storage.privacyStory.get() ?? false });
}

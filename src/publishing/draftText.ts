import type { SavedDraft } from '@/core/records/publishing';

/** Whether the draft has a caption, or a choice in a poll that is switched on. */
export const hasText = ({ sond_caption, pollEnabled, choices }: SavedDraft) =>
  !!sond_caption || (pollEnabled && Object.values(choices).some(Boolean));

import { useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { logBug } from '@/async/logBug';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { askForMedia } from '@/core/media/askPermission';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import type { OpinionRecord } from '@/core/records/opinions';
import type { SharedIn } from '@/platform/sharedIn';
import { addShared, composerDraft, openDrafts } from './composerDrafts';
import type { ComposerDraft } from './createComposerDraft';
import type { ChosenAgora } from './draft';
import { createDraftStore, type DraftStore } from './draftStore';
import { draftForEdit } from './editDraft';

export type Opening = { edited?: OpinionRecord; agora?: ChosenAgora };

type OpenDraft = {
  store: DraftStore;
  edited?: OpinionRecord;
  /** For a new opinion: the same store, which can also be cleared and cancelled. */
  newDraft?: ComposerDraft;
};

function open({ edited, agora }: Opening, incoming: SharedIn | null): OpenDraft {
  if (edited) return { edited, store: createDraftStore(draftForEdit(edited)) };
  const newDraft = composerDraft(agora, incoming); // only chooses the draft: an effect adds the content
  return { newDraft, store: newDraft };
}

/**
 * The draft that a composer opens with. An edit starts from its opinion. A new opinion continues its stored draft, and
 * adds content shared from another app.
 */
export function useOpenDraft(opening: Opening) {
  const { key } = useRoute();
  const { shareIntent, resetShareIntent } = useShareIntentContext();
  // Don't update `edited` while the composer is open: the media slots refer to the attachments that it had then.
  const [composer] = useState(() => open(opening, shareIntent));
  const { newDraft } = composer;

  useEffect(() => {
    if (!newDraft) return;
    const drafts = openDrafts();
    drafts.set(key, newDraft);
    newDraft.resetOldSettings(); // a new text must not go to the audience of an earlier one
    return () => {
      drafts.delete(key);
      const isOpenElsewhere = [...drafts.values()].includes(newDraft);
      if (!isOpenElsewhere) newDraft.resetOldSettings();
    };
  }, [key, newDraft]);

  const addSharedContent = useEffectEvent(() => {
    if (!newDraft || !shareIntent) return;
    addShared(shareIntent, newDraft);
    resetShareIntent();
  });
  useEffect(() => addSharedContent(), []); // a layout effect would run again when a hidden screen is shown again

  useEffect(() => {
    void askForMedia();
    fetchBuddies().catch(logBug); // for mentions; after a failure, the stored buddies are offered
  }, []);

  return composer;
}

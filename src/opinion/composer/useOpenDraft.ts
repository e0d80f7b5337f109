import { useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { logBug } from '@/async/logBug';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { askForMedia } from '@/core/media/askPermission';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import type { OpinionRecord } from '@/core/records/opinions';
import type { SharedIn } from '@/platform/sharedIn';
import { addShared, composerDraft, openDrafts } from './composerDrafts';
import type { ChosenAgora } from './draft';
import { createDraftStore } from './draftStore';
import { draftForEdit } from './editDraft';

export type Opening = { edited?: OpinionRecord; agora?: ChosenAgora };

function open({ edited, agora }: Opening, shared: SharedIn | null) {
  if (edited) return { edited, store: createDraftStore(draftForEdit(edited)) };
  const newDraft = composerDraft(agora, shared);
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
    const all = openDrafts();
    all.set(key, newDraft);
    newDraft.resetOldSettings();
    return () => {
      all.delete(key);
      // Another composer may show the same draft.
      if (![...all.values()].includes(newDraft)) newDraft.resetOldSettings();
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

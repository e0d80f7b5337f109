import { useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { askForMedia } from '@/core/media/askPermission';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import type { OpinionRecord } from '@/core/records/opinions';
import type { SharedIn } from '@/platform/sharedIn';
import type { ChosenAgora } from './draft';
import { createDraftStore } from './draftStore';
import { draftForEdit } from './editDraft';
import { composerDraft, openDrafts, addShared } from './composerDrafts';

export type Opening = { edited?: OpinionRecord; agora?: ChosenAgora };

function open({ edited, agora }: Opening, waiting: SharedIn | null) {
  if (edited) return { edited, store: createDraftStore(draftForEdit(edited)) };
  const fresh = composerDraft(agora, waiting);
  return { fresh, store: fresh };
}

/**
 * The draft of a composer that opens: of an edit, or of a new opinion, which goes on where it was left and takes what
 * another app has shared.
 */
export function useOpenDraft(opening: Opening) {
  const { key } = useRoute();
  const { shareIntent, resetShareIntent } = useShareIntentContext();
  // `edited` stays as it was at the opening: the slots stand for the attachments that it had then.
  const [composer] = useState(() => open(opening, shareIntent));
  const { fresh } = composer;

  const takeWaiting = useEffectEvent(() => {
    if (!fresh || !shareIntent) return;
    addShared(shareIntent, fresh);
    resetShareIntent();
  });
  useEffect(() => takeWaiting(), []); // no layout effect: one runs again when a hidden screen comes back

  useEffect(() => {
    if (!fresh) return;
    const all = openDrafts();
    all.set(key, fresh);
    fresh.composerOpened();
    return () => {
      all.delete(key);
      if (![...all.values()].includes(fresh)) fresh.composerClosed(); // else it is open elsewhere
    };
  }, [key, fresh]);

  useEffect(() => {
    void askForMedia();
    fetchBuddies().catch(() => {}); // the stored ones stay
  }, []);

  return composer;
}

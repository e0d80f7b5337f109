import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { askForMedia } from '@/core/media/askPermission';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import type { OpinionRecord } from '@/core/records/opinions';
import { storage } from '@/core/storage/storage';
import { onStoredChange } from '@/core/storage/stored';
import type { SharedIn } from '@/platform/sharedIn';
import { addSharedFile } from './addMedia';
import type { ChosenAgora } from './draft';
import { createDraftStore } from './draftStore';
import { draftOfOpinion, newDraft } from './firstDraft';

export type Opening = { edited?: OpinionRecord; agora?: ChosenAgora };

function open({ edited, agora }: Opening, waiting: SharedIn | null) {
  if (edited) return { store: createDraftStore(draftOfOpinion(edited)), shared: null, savesCaption: false };
  const sharedWords = waiting && 'text' in waiting ? waiting.text : undefined;
  const store = createDraftStore(newDraft(sharedWords ?? storage.cacheSondCaption.get() ?? '', agora));
  return { store, shared: waiting, savesCaption: sharedWords === undefined };
}

/**
 * The draft of a composer that opens. A new opinion begins with what another app has shared, takes what is shared later,
 * and its caption outlives the screen. An edit and shared words leave that saved caption alone.
 */
export function useOpenDraft(opening: Opening) {
  const navigation = useNavigation();
  const { shareIntent, isForOpinion, resetShareIntent } = useShareIntentContext();
  const [{ store, shared, savesCaption, edited }] = useState(() => ({ ...opening, ...open(opening, shareIntent) }));

  const isGivenMore = useIsFocused() && isForOpinion && !edited;
  const getSharedContent = useEffectEvent(() => {
    if (!shareIntent || (shareIntent !== shared && !isGivenMore)) return;
    resetShareIntent();
    if ('file' in shareIntent) void addSharedFile(store, shareIntent.file);
    else if (shareIntent !== shared) {
      const words = [store.getState().sond_caption, shareIntent.text].filter(Boolean);
      store.dispatch({ type: 'caption', text: words.join(' ') });
    }
  });
  useEffect(() => getSharedContent(), [isGivenMore]);

  useEffect(() => {
    void askForMedia();
    fetchBuddies().catch(() => {}); // the stored ones stay
  }, []);

  useEffect(() => {
    if (!savesCaption) return;
    return store.subscribe(({ sond_caption }, before) => {
      if (sond_caption !== before.sond_caption) storage.cacheSondCaption.set(sond_caption);
    });
  }, [store, savesCaption]);

  // Until something is typed, the caption follows the saved one: an opinion that has failed meanwhile puts its own there,
  // which the first key would write over unseen, and takes it back when it is sent once more.
  useEffect(() => {
    if (!savesCaption) return;
    let followed = store.getState().sond_caption;
    return onStoredChange(storage.cacheSondCaption.key, () => {
      if (store.getState().sond_caption !== followed || !navigation.isFocused()) return;
      followed = storage.cacheSondCaption.get() ?? '';
      store.dispatch({ type: 'caption', text: followed });
    });
  }, [store, savesCaption, navigation]);

  // `edited` stays as it was at the opening: the slots stand for the attachments that it had then.
  return { store, savesCaption, edited };
}

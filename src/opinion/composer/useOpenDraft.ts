import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { askForMedia } from '@/core/media/askPermission';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import type { OpinionRecord } from '@/core/records/opinions';
import { onStoredChange } from '@/core/storage/stored';
import type { SharedIn } from '@/platform/sharedIn';
import { addSharedFile } from './addMedia';
import type { ChosenAgora } from './draft';
import { createDraftStore } from './draftStore';
import { draftOfOpinion } from './firstDraft';
import { chooseNewOpinion, openNewOpinion } from './newOpinions';

export type Opening = { edited?: OpinionRecord; agora?: ChosenAgora };

function open({ edited }: Opening, waiting: SharedIn | null) {
  if (edited) return { edited, store: createDraftStore(draftOfOpinion(edited)), shared: null };
  const sharedWords = waiting && 'text' in waiting ? waiting.text : undefined;
  const fresh = chooseNewOpinion(sharedWords);
  return { fresh, store: fresh, shared: waiting, sharedWords };
}

/**
 * The draft of a composer that opens. A new opinion goes on where it was left, or begins with what another app has
 * shared, and takes what is shared later.
 */
export function useOpenDraft(opening: Opening) {
  const navigation = useNavigation();
  const { shareIntent, isForOpinion, resetShareIntent } = useShareIntentContext();
  // `edited` stays as it was at the opening: the slots stand for the attachments that it had then.
  const [composer] = useState(() => open(opening, shareIntent));
  const { edited, fresh, store, shared } = composer;

  const begin = useEffectEvent((words?: string) => fresh && openNewOpinion(fresh, composer, opening.agora, words));
  useLayoutEffect(() => void begin(composer.sharedWords), [composer]);
  useEffect(() => navigation.addListener('focus', () => void begin()), [navigation]);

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

  // Until something is typed, the caption follows the saved one: an opinion that has failed meanwhile puts its own there,
  // which the first key would write over unseen, and takes it back when it is sent once more.
  useEffect(() => {
    if (!fresh) return;
    let followed = fresh.getState().sond_caption;
    return onStoredChange(fresh.saved.key, () => {
      const saved = fresh.saved.get() ?? '';
      if (saved === followed || fresh.getState().sond_caption !== followed || !navigation.isFocused()) return;
      followed = saved;
      fresh.dispatch({ type: 'caption', text: followed });
    });
  }, [fresh, navigation]);

  return { store, fresh, edited };
}

import { perSession } from '@/core/session/perSession';
import { storage } from '@/core/storage/storage';
import type { Stored } from '@/core/storage/stored';
import { type ChosenAgora, type DraftAction, emptyDraft, type OpinionDraft, reduceDraft } from './draft';
import { createDraftStore } from './draftStore';

function createNewOpinion(saved: Stored<string>) {
  const store = createDraftStore(emptyDraft);

  /** From the first change by hand on, the caption is saved: words shared in are not until then. */
  function dispatch(action: DraftAction) {
    const before = store.getState().sond_caption;
    store.dispatch(action);
    const { sond_caption } = store.getState();
    const isByHand = action.type !== 'agora'; // the list of agoras proposes one by itself
    if (sond_caption !== before || (isByHand && !saved.get())) saved.set(sond_caption);
  }
  return { ...store, dispatch, saved, composer: null as object | null };
}

export type NewOpinion = ReturnType<typeof createNewOpinion>;

/** What is written in the composers for new opinions. It outlives them, and neither takes the other's place. */
const newOpinions = perSession(() => ({
  own: createNewOpinion(storage.cacheSondCaption),
  /** It began with words that another app has shared. */
  shared: createNewOpinion(storage.sharedSondCaption),
}));

const holdsMore = ({ media, choices, recordedAudio, pickedAudio }: OpinionDraft) =>
  !!(recordedAudio || pickedAudio) || [...Object.values(media), ...Object.values(choices)].some(Boolean);

const isBegun = ({ saved, getState }: NewOpinion) => !!saved.get() || holdsMore(getState());

/** One with shared words comes first, until it is published, cleared or called off. */
export function chooseNewOpinion(sharedWords?: string): NewOpinion {
  const { own, shared } = newOpinions();
  return sharedWords || isBegun(shared) ? shared : own;
}

/**
 * For a composer that comes into view. It goes on where it was left; where another composer has had it meanwhile, it is
 * for this one's agora again.
 */
export function openNewOpinion(opinion: NewOpinion, composer: object, agora?: ChosenAgora, sharedWords?: string) {
  if (opinion.composer === composer) return;
  opinion.composer = composer;
  const text = [opinion.saved.get(), sharedWords].filter(Boolean).join(' ');
  const draft = reduceDraft(isBegun(opinion) ? opinion.getState() : emptyDraft, { type: 'caption', text });
  opinion.setState(agora?.ago_id ? { ...draft, audienceChoice: 'Agora', selectedAgora: agora } : draft, true);
}

/** Called off, it leaves its caption behind, but not where that began with shared words. */
export function endNewOpinion(opinion: NewOpinion, how: 'published' | 'calledOff') {
  const { saved, setState } = opinion;
  if (how === 'published' || saved === storage.sharedSondCaption) saved.set('');
  setState(emptyDraft, true);
  opinion.composer = null;
}

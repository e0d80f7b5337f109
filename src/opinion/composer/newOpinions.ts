import type { DraftPlace, SavedDraft } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { onStoredChange } from '@/core/storage/stored';
import type { SharedIn } from '@/platform/sharedIn';
import { addSharedFile } from './addMedia';
import { type ChosenAgora, type DraftAction, emptyDraft, type OpinionDraft } from './draft';
import { createDraftStore } from './draftStore';

const savedPart = ({ sond_caption, audienceChoice, selectedAgora }: OpinionDraft): SavedDraft => ({
  sond_caption,
  audienceChoice,
  selectedAgora,
});

/** It holds more than settings: those alone end with their composer. */
const isBegun = ({ sond_caption, media, choices, isRecording, recordedAudio, pickedAudio }: OpinionDraft) =>
  !!(sond_caption || isRecording || recordedAudio || pickedAudio) ||
  [...Object.values(media), ...Object.values(choices)].some(Boolean);

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other);

function createNewOpinion(place: DraftPlace, empty: OpinionDraft) {
  const saved = storage.opinionDraft(place);
  const ofSession = session.signal();
  const left = saved.get();
  const store = createDraftStore(left?.sond_caption ? { ...empty, ...left } : empty);
  const { getState, setState } = store;

  /** Also what holds a setting alone, so that no other words come back into it. */
  function save() {
    if (!ofSession.aborted) saved.set(isSame(getState(), empty) ? null : savedPart(getState()));
  }

  // Words that are given back, or leave once more, do so in an open composer too.
  const stop = onStoredChange(saved.key, () => {
    const stored = saved.get() ?? savedPart(empty);
    if (!isSame(stored, savedPart(getState()))) setState({ ...getState(), ...stored }, true);
  });
  ofSession.addEventListener('abort', stop);

  function beginAnew(draft?: SavedDraft) {
    setState({ ...empty, ...draft }, true);
    save();
  }
  const end = () => beginAnew();

  return {
    ...store,
    dispatch(action: DraftAction) {
      store.dispatch(action);
      save();
    },
    /** What comes back to its place unless it is published. */
    origin: () => ({ place, draft: savedPart(getState()) }),
    end,
    /** Its words stay, with their audience; but not those that another app has shared. */
    callOff: () => (place !== 'shared' && getState().sond_caption ? beginAnew(savedPart(getState())) : end()),
    /** Its composer has gone. */
    rest: () => (isBegun(getState()) ? setState({ error: null }) : end()),
  };
}

export type NewOpinion = ReturnType<typeof createNewOpinion>;

const begun = perSession(() => {
  const sond_caption = storage.cacheSondCaption.get();
  if (sond_caption) storage.opinionDraft('tab').set({ ...savedPart(emptyDraft), sond_caption });
  storage.cacheSondCaption.set(null);
  return new Map<DraftPlace, NewOpinion>();
});

function newOpinionAt(place: DraftPlace, empty = emptyDraft): NewOpinion {
  const opinion = begun().get(place) ?? createNewOpinion(place, empty);
  begun().set(place, opinion);
  return opinion;
}

/**
 * What is written in a composer, and outlives it. Each agora has a draft of its own, the tab has one, and so have words
 * that another app has shared: these come first in the tab, until they are published, cleared or called off. Nothing
 * passes from one to another. `waiting`: what it is about to take.
 */
export function newOpinion(agora?: ChosenAgora, waiting?: SharedIn | null): NewOpinion {
  if (agora) return newOpinionAt(`${agora.ago_id}`, { ...emptyDraft, audienceChoice: 'Agora', selectedAgora: agora });
  const shared = newOpinionAt('shared');
  const isForWords = !!waiting && 'text' in waiting;
  return isForWords || isBegun(shared.getState()) ? shared : newOpinionAt('tab');
}

/** Those on the screen, or beneath it, by the key of their composer's route. */
export const openOpinions = perSession(() => new Map<string, NewOpinion>());

/** What another app has shared joins what stands in the opinion. */
export function takeShared(shared: SharedIn, opinion = newOpinion(undefined, shared)) {
  if ('file' in shared) return void addSharedFile(opinion, shared.file);
  const words = [opinion.getState().sond_caption, shared.text];
  opinion.dispatch({ type: 'caption', text: words.filter(Boolean).join(' ') });
}

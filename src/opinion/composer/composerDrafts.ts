import { toTimestamp } from '@/core/format/dates';
import type { DraftPlace, SavedDraft } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { onStoredChange } from '@/core/storage/stored';
import type { SharedIn } from '@/platform/sharedIn';
import { keep } from '@/platform/unsentFiles';
import { hasText } from '@/publishing/draftText';
import { mapFiles } from '@/publishing/mapFiles';
import { addSharedFile } from './addMedia';
import { type ChosenAgora, choiceSlots, type DraftAction, emptyDraft, type OpinionDraft, opinionSlots } from './draft';
import { createDraftStore } from './draftStore';

const savedPart = (draft: OpinionDraft): SavedDraft => {
  const { sond_caption, audienceChoice, selectedAgora, publishingMoment, pollEnabled, choices } = draft;
  return { sond_caption, audienceChoice, selectedAgora, publishingMoment, pollEnabled, choices };
};

/** Whether the composer shows a file: those of a poll's choices only while the poll is switched on. */
const hasFiles = ({ media, pollEnabled, isRecording, recordedAudio, pickedAudio }: OpinionDraft) =>
  !!(isRecording || recordedAudio || pickedAudio) ||
  [...opinionSlots, ...(pollEnabled ? choiceSlots : [])].some((slot) => media[slot]);

/** Whether the draft has content. Settings without content are dropped when the composer closes. */
const isBegun = (draft: OpinionDraft) => hasText(draft) || hasFiles(draft);

const removesFile = ({ type }: DraftAction) => ['removeMedia', 'discardAudio', 'recordingEnded'].includes(type);

/** What the user has set by an action. */
function settingsOf(action: DraftAction): (keyof OpinionDraft)[] {
  if (action.type === 'set') return Object.keys(action.to) as (keyof typeof action.to)[];
  if (action.type === 'audience') return ['audienceChoice', 'selectedAgora'];
  return action.type === 'choice' ? ['pollEnabled', 'choices'] : [];
}

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other);

function createNewOpinion(place: DraftPlace, empty: OpinionDraft) {
  const saved = storage.opinionDraft(place);
  const ofSession = session.signal();
  const left = { ...empty, ...saved.get() };
  void mapFiles(left, keep); // the next change names them no more, and they would be swept away
  const store = createDraftStore(isBegun(left) ? left : empty);
  const { getState, setState } = store;
  /** Since its composer opened. */
  const chosen = new Set<keyof OpinionDraft>();

  /** Also what holds a setting alone, so that no other words come back into it. */
  function save() {
    if (!ofSession.aborted) saved.set(isSame(getState(), empty) ? null : savedPart(getState()));
  }

  // Words that are given back, or leave once more, do so in an open composer too.
  const stop = onStoredChange(saved.key, () => {
    const stored = saved.get() ?? savedPart(empty);
    if (isSame(stored, savedPart(getState()))) return;
    chosen.clear();
    setState({ ...getState(), ...stored }, true);
  });
  ofSession.addEventListener('abort', stop);

  function beginAnew(draft?: SavedDraft) {
    chosen.clear();
    setState({ ...empty, ...draft }, true);
    save();
  }
  const reset = () => beginAnew();

  /** For content that has gone: its settings go too, but not those chosen since the composer opened. */
  function dropOldSettings() {
    const draft = getState();
    const kept = Object.fromEntries([...chosen].map((setting) => [setting, draft[setting]]));
    setState({ ...empty, media: draft.media, ...kept }, true);
  }

  function dispatch(action: DraftAction) {
    settingsOf(action).forEach((setting) => chosen.add(setting));
    store.dispatch(action);
    if (removesFile(action) && !isBegun(getState())) dropOldSettings();
    save();
  }

  return {
    ...store,
    dispatch,
    /** Old words go with all that came back with them, unless there are files, which stay for whom they were. */
    clear() {
      if (!hasFiles(getState())) dropOldSettings();
      dispatch({ type: 'caption', text: '' });
    },
    /** What comes back to its place unless it is published. */
    origin: () => ({ place, draft: savedPart(getState()) }),
    end: reset,
    /** Keeps the caption with its audience and date, but no poll, and nothing that another app has shared. */
    cancel() {
      const isKept = place !== 'shared' && getState().sond_caption;
      beginAnew(isKept ? { ...savedPart(getState()), pollEnabled: false, choices: {} } : undefined);
    },
    /** Drops a publishing time that has passed since it was chosen. */
    composerOpened() {
      const { publishingMoment } = getState();
      if (publishingMoment && toTimestamp(publishingMoment) < Date.now()) setState({ publishingMoment: null });
    },
    /** Its composer has gone. */
    composerClosed() {
      chosen.clear();
      if (isBegun(getState())) setState({ error: null });
      else reset();
    },
  };
}

export type ComposerDraft = ReturnType<typeof createNewOpinion>;

const begun = perSession(() => {
  const sond_caption = storage.cacheSondCaption.get();
  if (sond_caption) storage.opinionDraft('tab').set({ ...savedPart(emptyDraft), sond_caption });
  storage.cacheSondCaption.set(null);
  return new Map<DraftPlace, ComposerDraft>();
});

function newOpinionAt(place: DraftPlace, empty = emptyDraft): ComposerDraft {
  const opinion = begun().get(place) ?? createNewOpinion(place, empty);
  begun().set(place, opinion);
  return opinion;
}

/**
 * What is written in a composer, and outlives it. Each agora has a draft of its own, the tab has one, and so have words
 * that another app has shared: these come first in the tab, until they are published, cleared or called off. Nothing
 * passes from one to another. `waiting`: what it is about to take.
 */
export function composerDraft(agora?: ChosenAgora, waiting?: SharedIn | null): ComposerDraft {
  if (agora) return newOpinionAt(`${agora.ago_id}`, { ...emptyDraft, audienceChoice: 'Agora', selectedAgora: agora });
  const shared = newOpinionAt('shared');
  const isForWords = !!waiting && 'text' in waiting;
  return isForWords || isBegun(shared.getState()) ? shared : newOpinionAt('tab');
}

/** Those on the screen, or beneath it, by the key of their composer's route. */
export const openDrafts = perSession(() => new Map<string, ComposerDraft>());

/** What another app has shared joins what stands in the opinion. */
export function addShared(shared: SharedIn, opinion = composerDraft(undefined, shared)) {
  if ('file' in shared) return void addSharedFile(opinion, shared.file);
  const words = [opinion.getState().sond_caption, shared.text];
  opinion.dispatch({ type: 'caption', text: words.filter(Boolean).join(' ') });
}

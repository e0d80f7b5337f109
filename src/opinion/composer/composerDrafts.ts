import type { ComposerId } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { storage } from '@/core/storage/storage';
import type { SharedIn } from '@/platform/sharedIn';
import { addSharedFile } from './addMedia';
import { type ComposerDraft, createComposerDraft, savedPart } from './createComposerDraft';
import { type ChosenAgora, emptyDraft, hasContent } from './draft';

/** An older app version stored only the caption. */
function moveOldCaption() {
  const sond_caption = storage.cacheSondCaption.get();
  if (sond_caption) storage.opinionDraft('tab').set(savedPart({ ...emptyDraft, sond_caption }));
  storage.cacheSondCaption.set(null);
}

const drafts = perSession(() => {
  moveOldCaption();
  return new Map<ComposerId, ComposerDraft>();
});

function draftAt(composerId: ComposerId, empty = emptyDraft): ComposerDraft {
  const draft = drafts().get(composerId) ?? createComposerDraft(composerId, empty);
  drafts().set(composerId, draft);
  return draft;
}

/**
 * The draft that a composer shows. There is one for each agora, one for the tab, and one for text shared from another
 * app. The tab shows the shared text first, until the user publishes, clears or cancels it. `incoming`: content shared
 * from another app that the caller is about to add.
 */
export function composerDraft(agora?: ChosenAgora, incoming?: SharedIn | null): ComposerDraft {
  if (agora) return draftAt(`${agora.ago_id}`, { ...emptyDraft, audienceChoice: 'Agora', selectedAgora: agora });
  const shared = draftAt('shared');
  const isText = !!incoming && 'text' in incoming;
  return isText || hasContent(shared.getState()) ? shared : draftAt('tab');
}

/** The drafts of all mounted composers, by the key of their route. */
export const openDrafts = perSession(() => new Map<string, ComposerDraft>());

/** Adds content shared from another app to a draft. */
export function addShared(shared: SharedIn, draft = composerDraft(undefined, shared)) {
  if ('file' in shared) return void addSharedFile(draft, shared.file);
  const texts = [draft.getState().sond_caption, shared.text];
  draft.dispatch({ type: 'caption', text: texts.filter(Boolean).join(' ') });
}

import { createContext, use } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { type DraftAction, type OpinionDraft, reduceDraft } from './draft';

/**
 * The state of one composer. Its controls subscribe to the fields that they show, so that typing re-renders one
 * control.
 */
export function createDraftStore(first: OpinionDraft) {
  const store = createStore(() => first);
  return { ...store, dispatch: (action: DraftAction) => store.setState(reduceDraft(store.getState(), action), true) };
}

export type DraftStore = ReturnType<typeof createDraftStore>;

export const DraftContext = createContext<DraftStore | null>(null);

export function useDraftStore(): DraftStore {
  const store = use(DraftContext);
  if (!store) throw new Error('There is no draft outside the composer.');
  return store;
}

export const useDraft = <Part>(select: (draft: OpinionDraft) => Part): Part => useStore(useDraftStore(), select);

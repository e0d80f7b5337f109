import { useState } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { perSession } from '@/core/session/perSession';
import { type MediaFile, withFile } from '@/platform/mediaFile';
import type { SharePayload } from '@/publishing/payloads';

export type ShareDraft = Pick<SharePayload, 'sond_caption' | 'sond_diffusion' | 'attachments'>;

export const MAX_ATTACHMENTS = 7;

/** Whether a file of this kind can be added. Only one may be a sound. */
export const hasRoomFor = (kind: MediaFile['kind'], attachments: MediaFile[]) =>
  attachments.length < MAX_ATTACHMENTS && !(kind === 'audio' && attachments.some((file) => file.kind === 'audio'));

/** A new sound replaces the old one. Throws if other files have filled the share before this one arrived. */
export function withAttachment(attachments: MediaFile[], file: MediaFile): MediaFile[] {
  const isReplaced = ({ uri, kind }: MediaFile) => uri === file.uri || (kind === 'audio' && file.kind === 'audio');
  const others = attachments.filter((other) => !isReplaced(other));
  if (others.length >= MAX_ATTACHMENTS) throw new Error('The share is full.');
  return withFile(others, file); // in the order of the choices, not of the arrivals
}

const EMPTY: ShareDraft = { sond_caption: '', sond_diffusion: 0, attachments: [] };
const drafts = perSession(() => createStore<Record<number, ShareDraft>>(() => ({})));

/** The draft of a share, by the id of the shared opinion. It is kept until it is published, or the session ends. */
export function useShareDraft(sond_id: number) {
  const [store] = useState(drafts);
  const draft = useStore(store, (all) => all[sond_id] ?? EMPTY);

  function change(changed: (draft: ShareDraft) => Partial<ShareDraft>) {
    const before = store.getState()[sond_id] ?? EMPTY;
    store.setState({ [sond_id]: { ...before, ...changed(before) } });
  }
  /** Empties the draft, unless the user has changed it since it was sent. */
  function clearPublished(published: ShareDraft) {
    if (store.getState()[sond_id] === published) store.setState({ [sond_id]: EMPTY });
  }
  return { draft, change, clearPublished };
}

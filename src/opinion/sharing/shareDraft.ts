import { useState } from 'react';
import { perSession } from '@/core/session/perSession';
import type { MediaFile } from '@/platform/mediaFile';
import type { SharePayload } from '@/publishing/payloads';

export type ShareDraft = Pick<SharePayload, 'sond_caption' | 'sond_diffusion' | 'attachments'>;

export const MOST_ATTACHMENTS = 7;

/** At most one of them is a sound. */
export const hasRoomFor = (kind: MediaFile['kind'], attachments: MediaFile[]) =>
  attachments.length < MOST_ATTACHMENTS && !(kind === 'audio' && attachments.some((file) => file.kind === 'audio'));

const EMPTY: ShareDraft = { sond_caption: '', sond_diffusion: 0, attachments: [] };
const drafts = perSession(() => new Map<number, ShareDraft>());

/** What is written about an opinion outlasts the page: after a closing or a failure it is there again. */
export function useShareDraft(sond_id: number) {
  const [kept] = useState(drafts);
  const [draft, setDraft] = useState(() => kept.get(sond_id) ?? EMPTY);

  function change(changed: (draft: ShareDraft) => Partial<ShareDraft>) {
    const before = kept.get(sond_id) ?? EMPTY;
    const after = { ...before, ...changed(before) };
    kept.set(sond_id, after);
    setDraft(after);
  }
  return [draft, change] as const;
}

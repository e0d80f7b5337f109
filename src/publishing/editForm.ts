import type { FormPart } from '@/core/api/form';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { isRemote } from '@/platform/isRemote';
import { opinionFields, type Sender } from './opinionForms';
import type { OpinionPayload } from './payloads';

/** By their addresses. */
type Shown = { media?: string; audio?: string; attachments: (string | undefined)[] };

export type Edit = {
  edited: OpinionRecord;
  /** The files that the composer began with, or that an edit before this one has taken away. Nothing else is deleted. */
  shown: Shown;
  payload: OpinionPayload;
};

const addressesIn = ({ sond_media, sond_audio, attachments }: OpinionPayload): Shown => ({
  media: sond_media?.uri,
  audio: sond_audio?.uri,
  attachments: attachments.map((file) => file?.uri),
});

/** All of them together. */
export function shownIn(...all: (OpinionPayload | Shown)[]): Shown {
  const addresses = all.map((one) => ('sond_caption' in one ? addressesIn(one) : one));
  return {
    media: addresses.find(({ media }) => media)?.media,
    audio: addresses.find(({ audio }) => audio)?.audio,
    attachments: addresses[0]!.attachments.map(
      (_, slot) => addresses.find(({ attachments }) => attachments[slot])?.attachments[slot],
    ),
  };
}

const isNew = (uri?: string) => !!uri && !isRemote(uri);

/** How the opinion stands as the edit leaves. `mayHoldIt`: the edit itself may be there from an earlier try. */
export type Now = { attachments: Attachment[]; mayHoldIt: boolean };

/** Whether it matters where the attachments stand. */
export const movesFiles = ({ shown, payload }: Edit) =>
  [...shown.attachments, ...addressesIn(payload).attachments].some(isNew);

/**
 * The attachment that each slot stands for. By their ids: some may have gone since the edit began. What this edit or one
 * before it has added had none yet; since each of these is replaced or removed, it doesn't matter which is which.
 */
function attachmentsOf({ edited, shown, payload }: Edit, { attachments, mayHoldIt }: Now) {
  const ids = (edited.attachments ?? []).map(({ attach_id }) => attach_id);
  const added = attachments.filter(({ attach_id }) => !ids.includes(attach_id));
  const known = payload.attachments.map((_, slot) => attachments.find(({ attach_id }) => attach_id === ids[slot]));
  const isFilled = (slot: number) => isNew(shown.attachments[slot]) || isNew(payload.attachments[slot]?.uri);
  const slots = known.flatMap((one, slot) => (!one && isFilled(slot) ? slot : []));
  // Else another phone has added some, which stay.
  const areOwn = added.length <= slots.length && (mayHoldIt || shown.attachments.some(isNew));
  return known.map((one, slot) => one ?? (areOwn ? added[slots.indexOf(slot)] : undefined));
}

const asItBegan = ({ edited }: Edit): Now => ({ attachments: edited.attachments ?? [], mayHoldIt: false });

/** A file takes the place of the attachment with its number. One above them all is added. */
export function updateForm(edit: Edit, sender: Sender, now = asItBegan(edit)): FormPart[] {
  const { edited, payload } = edit;
  let last = now.attachments.length;
  const held = attachmentsOf(edit, now);
  const numbers = payload.attachments.map((file, slot) => {
    const replaced = held[slot];
    if (replaced) return now.attachments.indexOf(replaced) + 1;
    return isNew(file?.uri) ? ++last : 0;
  });
  return [['sond_id', edited.sond_id], ...opinionFields(payload, sender, [], numbers)];
}

export type Removal = { media_type: 'image' | 'video' | 'audio' } | { attach_id: number };

/** What the user has taken away without putting anything in its place. */
export function removalsOf(edit: Edit, now = asItBegan(edit)): Removal[] {
  const { edited, shown, payload } = edit;
  const removals: Removal[] = [];
  if (shown.media && !payload.sond_media) removals.push({ media_type: edited.sond_type || 'image' });
  if (shown.audio && !payload.sond_audio) removals.push({ media_type: 'audio' });
  attachmentsOf(edit, now).forEach((attachment, slot) => {
    if (attachment && shown.attachments[slot] && !payload.attachments[slot])
      removals.push({ attach_id: attachment.attach_id });
  });
  return removals;
}

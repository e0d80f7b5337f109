import type { FormPart } from '@/core/api/form';
import { changedFields } from '@/core/form/changes';
import { toTimestamp } from '@/core/format/dates';
import type { OpinionRecord } from '@/core/records/opinions';
import { NO_BACKGROUND } from '@/core/theme/opinionBackgroundColors';
import { isRemote } from '@/platform/isRemote';
import { opinionFields, type Sender } from './opinionForms';
import type { OpinionPayload } from './payloads';

/** By their addresses. */
type Shown = { media?: string; audio?: string; attachments: (string | undefined)[] };

export type Edit = {
  edited: OpinionRecord;
  /** The fields of the payload that its user has changed by hand. Of the others, words and audience leave as they stand. */
  changed: string[];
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

/** All of an opinion that can be edited but its files. */
export type Editable = Pick<
  OpinionPayload,
  | 'sond_caption'
  | 'sond_background'
  | 'sond_place_name'
  | 'sond_media_download'
  | 'sond_diffusion'
  | 'sond_group'
  | 'publishingMoment'
>;

/** Old rows hold the text `null` or `undefined` for no place. */
export function editableOf(opinion: OpinionRecord): Editable {
  const { sond_place_name: place } = opinion;
  const sond_group = Number(opinion.sond_group) || 0;
  const plannedAt = opinion.sond_activity === 'PLANNED_OPINION' && toTimestamp(opinion.sond_publishing);
  return {
    sond_caption: opinion.sond_caption ?? '',
    sond_background: opinion.sond_background || NO_BACKGROUND,
    sond_place_name: place && place !== 'null' && place !== 'undefined' ? place : '',
    sond_media_download: Number(opinion.sond_media_download ?? 1) === 1 ? 1 : 0,
    sond_diffusion: sond_group || Number(opinion.sond_diffusion) === 1 ? 1 : 0,
    sond_group,
    publishingMoment: plannedAt ? new Date(plannedAt).toISOString() : null,
  };
}

/** Together they say who sees it. */
const AUDIENCE = ['sond_diffusion', 'sond_group'];

/** The fields that are otherwise than in one of `shown`. */
export function changedIn(payload: OpinionPayload, shown: OpinionPayload[]) {
  const changed = shown.flatMap((one) => Object.keys(changedFields(payload, one)));
  return changed.some((field) => AUDIENCE.includes(field)) ? [...changed, ...AUDIENCE] : changed;
}

function asItLeaves({ payload, changed }: Edit, { opinion }: CurrentOpinion): OpinionPayload {
  const unchanged = Object.entries(editableOf(opinion)).filter(([field]) => !changed.includes(field));
  return { ...payload, ...Object.fromEntries(unchanged) };
}

const isNew = (uri?: string) => !!uri && !isRemote(uri);

/** The opinion as the edit leaves. `mayHoldIt`: the edit itself may be there from an earlier try. */
export type CurrentOpinion = { opinion: OpinionRecord; mayHoldIt: boolean };

const attachmentsIn = ({ opinion }: CurrentOpinion) => opinion.attachments ?? [];

/** Whether it matters where the attachments stand. */
export const movesFiles = ({ shown, payload }: Edit) =>
  [...shown.attachments, ...addressesIn(payload).attachments].some(isNew);

/**
 * The attachment that each slot stands for. By their ids: some may have gone since the edit began. What this edit or one
 * before it has added had none yet; since each of these is replaced or removed, it doesn't matter which is which.
 */
function attachmentsOf({ edited, shown, payload }: Edit, now: CurrentOpinion) {
  const attachments = attachmentsIn(now);
  const ids = (edited.attachments ?? []).map(({ attach_id }) => attach_id);
  const added = attachments.filter(({ attach_id }) => !ids.includes(attach_id));
  const known = payload.attachments.map((_, slot) => attachments.find(({ attach_id }) => attach_id === ids[slot]));
  const isFilled = (slot: number) => isNew(shown.attachments[slot]) || isNew(payload.attachments[slot]?.uri);
  const slots = known.flatMap((one, slot) => (!one && isFilled(slot) ? slot : []));
  // Else another phone has added some, which stay.
  const areOwn = added.length <= slots.length && (now.mayHoldIt || shown.attachments.some(isNew));
  return known.map((one, slot) => one ?? (areOwn ? added[slots.indexOf(slot)] : undefined));
}

const asItBegan = ({ edited }: Edit): CurrentOpinion => ({ opinion: edited, mayHoldIt: false });

/** A file takes the place of the attachment with its number. One above them all is added. */
export function updateForm(edit: Edit, sender: Sender, now = asItBegan(edit)): FormPart[] {
  const payload = asItLeaves(edit, now);
  const attachments = attachmentsIn(now);
  let last = attachments.length;
  const held = attachmentsOf(edit, now);
  const numbers = payload.attachments.map((file, slot) => {
    const replaced = held[slot];
    if (replaced) return attachments.indexOf(replaced) + 1;
    return isNew(file?.uri) ? ++last : 0;
  });
  return [['sond_id', edit.edited.sond_id], ...opinionFields(payload, sender, [], numbers)];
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

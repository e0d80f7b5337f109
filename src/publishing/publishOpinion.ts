import { isRefused } from '@/core/api/ApiFailure';
import { cachedOpinion } from '@/core/cache/cachedOpinion';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import type { OpinionRecord } from '@/core/records/opinions';
import type { Unsent } from '@/core/records/publishing';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { inLanguage, text } from '@/i18n/i18n';
import { device } from '@/platform/device';
import { showAlert } from '@/platform/dialogs';
import { postOpinion, postShare, postUpdate, removeMedia } from './api';
import { opinionArrival } from './arrival';
import { offerRetry } from './offerRetry';
import {
  captionAsSent,
  creationForm,
  type Edit,
  movesFiles,
  type Now,
  removalsOf,
  type Sender,
  shareForm,
  shownIn,
  updateForm,
} from './opinionForms';
import { forgetUnsent, isHeld, mayHaveArrived, newUnsent } from './outbox';
import { arrivedEdits, unseenEdits } from './unseenEdits';
import type { OpinionPayload, SharePayload } from './payloads';
import { refreshCounts, refreshEdited, refreshLists, refreshMoved, refreshShared } from './refreshLists';
import { showPublished } from './showPublished';
import { opinionOutbox } from './useOpinionContext';

// Nobody needs to wait for these: progress shows under the header, and a toast or a dialog tells the end. Only a new
// opinion takes the reader of Home back to its top.

const RESENDS = 3;

const sender = (): Sender => ({
  isGold: !!session.state().user.user_gold,
  os: device.os === 'ios' ? 'iOS' : 'Android',
});

const failed = () => text('opinionScreen:echecPublication');

export const publishOpinion = (payload: OpinionPayload) => sendOpinion(newUnsent('opinion', payload));

/** Its caption waits in the composer while it is not on its way: the draft of a new opinion keeps nothing else. */
export async function sendOpinion(item: Unsent<OpinionPayload>): Promise<void> {
  const { sond_caption, sond_group } = item.what;
  const isOfferedAgain = isHeld(item);
  storage.cacheSondCaption.update((draft) => (draft === sond_caption ? '' : draft));
  const outcome = await opinionOutbox.run(item, {
    ...opinionArrival(captionAsSent(sond_caption), sond_group),
    caption: sond_caption,
    phases: ['compressing', 'publishing'],
    resends: RESENDS,
    send: (payload, options) => postOpinion(creationForm(payload, sender()), options),
  });
  if (outcome.how === 'dropped') return;
  if (outcome.how === 'sent') {
    refreshLists(session.state().user.user_id, sond_group);
    return showPublished(inLanguage('Votre opinion a été publiée.', 'Your opinion has been published.'));
  }
  storage.cacheSondCaption.update((draft) => draft || sond_caption);
  if (outcome.how === 'failed')
    offerRetry(item, {
      ...outcome,
      message: failed(),
      send: sendOpinion,
      onCancel() {
        // While another one is being written, it has no place there: a later start offers it once more.
        const isInComposer = storage.cacheSondCaption.get() === sond_caption;
        if (isInComposer || isOfferedAgain) forgetUnsent(item);
      },
    });
}

/** `edited` is the opinion as it was when the edit began. Nothing is deleted that wasn't in one of `shown`. */
export function updateOpinion(edited: OpinionRecord, payload: OpinionPayload, ...shown: OpinionPayload[]) {
  const earlier = unseenEdits(edited.sond_id);
  const last = earlier.at(-1);
  const previous = arrivedEdits().get(edited.sond_id)?.item.what ?? last?.previous;
  const edit = { edited, payload, shown: shownIn(...shown, ...(last ? [last.what.shown] : [])) };
  // What hasn't begun to leave never will: this one began with it.
  const isLeaving = ({ id }: Unsent) => opinionOutbox.operations.getState().some((one) => one.id === id);
  earlier.filter((one) => !mayHaveArrived(one) && !isLeaving(one)).forEach(forgetUnsent);
  return sendEdit({ ...newUnsent<Edit>('edit', edit), previous });
}

export async function sendEdit(item: Unsent<Edit>): Promise<void> {
  const { edited, payload } = item.what;
  const { sond_id, sond_group } = edited;
  let opinion: OpinionRecord | undefined;
  let now: Now | undefined;
  const timeOf = ({ sond_edited_at }: OpinionRecord) => sond_edited_at ?? '';
  const arrived = arrivedEdits();
  const isLast = () => unseenEdits(sond_id).at(-1)?.id === item.id;
  /** Without fail: a file with a wrong number would take the place of another. */
  async function look({ trace, hasArrived, previous }: Unsent) {
    const before = (previous as Edit | undefined)?.payload;
    const added = [...(trace || hasArrived ? [payload] : []), ...(before ? [before] : [])];
    if (!movesFiles(payload, ...added)) return;
    opinion = await fetchOpinionDetail(sond_id);
    now = { attachments: opinion.attachments, added };
  }
  const loadTime = async () => timeOf(await fetchOpinionDetail(sond_id));
  const outcome = await opinionOutbox.run(item, {
    caption: payload.sond_caption,
    phases: ['compressing', 'updating'],
    resends: RESENDS,
    name: `edit ${sond_id}`,
    async prepare(row) {
      if (!isLast()) throw new Error('A later edit holds it.');
      await look(row);
    },
    before: async () => (opinion ? timeOf(opinion) : loadTime()),
    known() {
      const cached = cachedOpinion(sond_id);
      return cached && timeOf(cached);
    },
    countSince: async (before) => Number((await loadTime()) !== before),
    send: (edit, options) => postUpdate(sond_id, updateForm(edit, sender(), now), options),
    // Last: an edit that is called off has deleted nothing.
    async finish(row) {
      arrived.set(sond_id, { item });
      if (!now) await look(row);
      for (const removal of removalsOf(item.what, now)) await removeMedia(sond_id, removal);
    },
  });
  if (outcome.how === 'dropped') return;
  if (outcome.how === 'sent') {
    refreshMoved(sond_group, payload);
    showPublished(inLanguage('Votre opinion a été mis à jour.', 'Your opinion has been updated.'));
  } else if (outcome.how === 'failed') {
    if (!isLast()) forgetUnsent(item);
    else offerRetry(item, { ...outcome, message: failed(), send: sendEdit });
  }
  const isSeen = await refreshEdited(sond_id); // of a failed edit, some may have been done
  if (isSeen && arrived.get(sond_id)?.item === item) arrived.set(sond_id, { item, isSeen });
}

export const shareOpinion = (share: SharePayload) => sendShare(newUnsent('share', share));

export async function sendShare(item: Unsent<SharePayload>): Promise<void> {
  const { opinion, sond_caption, sond_group } = item.what;
  const outcome = await opinionOutbox.run(item, {
    ...opinionArrival(sond_caption, sond_group, true),
    caption: opinion.sond_caption ?? '',
    phases: ['sharing', 'sharing'],
    send: (share, options) => postShare(shareForm(share), options),
  });
  if (outcome.how === 'dropped') return;
  if (outcome.how === 'sent') {
    refreshCounts(session.state().user.user_id, sond_group);
    showPublished(inLanguage('Votre opinion a été partagé.', 'Your opinion has been shared.'));
  } else if (outcome.how === 'failed') {
    if (!isRefused(outcome.failure)) offerRetry(item, { ...outcome, message: failed(), send: sendShare });
    else {
      forgetUnsent(item);
      showAlert(text('opinion:sorry'), text('opinionScreen:errorOpinionShareExist'));
    }
  }
  await refreshShared(opinion.sond_id);
}

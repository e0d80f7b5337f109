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
  removalsOf,
  type Sender,
  shareForm,
  shownIn,
  updateForm,
} from './opinionForms';
import { forgetUnsent, isHeld, newUnsent } from './outbox';
import { unsentEdits } from './unsentEdits';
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
  const isInComposer = () => storage.cacheSondCaption.get() === sond_caption;
  if (outcome.how === 'failed')
    offerRetry(item, {
      ...outcome,
      message: failed(),
      send: sendOpinion,
      onCancel: () => isInComposer() && forgetUnsent(item), // while another one is written, it is offered at a later start
    });
}

/** `edited` is the opinion as it was when the edit began. Nothing is deleted that wasn't in one of `shown`. */
export function updateOpinion(edited: OpinionRecord, payload: OpinionPayload, ...shown: OpinionPayload[]) {
  unsentEdits(edited.sond_id).filter(isHeld).forEach(forgetUnsent); // this one began with what they hold
  return sendEdit(newUnsent('edit', { edited, payload, shown: shownIn(shown) }));
}

export async function sendEdit(item: Unsent<Edit>): Promise<void> {
  const { edited, payload } = item.what;
  const { sond_id, sond_group } = edited;
  let attachments: OpinionRecord['attachments'] | undefined;
  const timeOf = ({ sond_edited_at }: OpinionRecord) => sond_edited_at ?? '';
  const loadTime = async () => timeOf(await fetchOpinionDetail(sond_id));
  const outcome = await opinionOutbox.run(item, {
    caption: payload.sond_caption,
    phases: ['compressing', 'updating'],
    resends: RESENDS,
    name: `edit ${sond_id}`,
    async prepare() {
      // Without fail: a file with a wrong number would take the place of another.
      if (movesFiles(item.what)) ({ attachments } = await fetchOpinionDetail(sond_id));
    },
    before: loadTime,
    known() {
      const opinion = cachedOpinion(sond_id);
      return opinion && timeOf(opinion);
    },
    countSince: async (before) => Number((await loadTime()) !== before),
    send: (edit, options) => postUpdate(sond_id, updateForm(edit, sender(), attachments), options),
    // Last: an edit that is called off has deleted nothing.
    async finish() {
      for (const removal of removalsOf(item.what, attachments)) await removeMedia(sond_id, removal);
    },
  });
  if (outcome.how === 'dropped') return;
  if (outcome.how === 'sent') {
    refreshMoved(sond_group, payload);
    showPublished(inLanguage('Votre opinion a été mis à jour.', 'Your opinion has been updated.'));
  } else if (outcome.how === 'failed') {
    // A later one began with what this one holds.
    if (unsentEdits(sond_id).at(-1)?.id !== item.id) forgetUnsent(item);
    else offerRetry(item, { ...outcome, message: failed(), send: sendEdit });
  }
  await refreshEdited(sond_id); // of a failed edit, some may have been done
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

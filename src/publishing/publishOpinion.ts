import { isRefused } from '@/core/api/ApiFailure';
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
import { captionAsSent, creationForm, removalsOf, type Sender, shareForm, updateForm } from './opinionForms';
import { forgetUnsent, newUnsent } from './outbox';
import type { OpinionPayload, SharePayload } from './payloads';
import { refreshEdited, refreshLists, refreshShared } from './refreshLists';
import { showPublished } from './showPublished';
import { opinionOutbox } from './useOpinionContext';

// Nobody needs to wait for these: progress shows under the header, and a toast or a dialog tells the end. Only a
// success has the lists loaded again: that takes the reader of Home back to its top.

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
  const { how } = await opinionOutbox.run(item, {
    ...opinionArrival(captionAsSent(sond_caption), sond_group),
    caption: sond_caption,
    phases: ['compressing', 'publishing'],
    resends: RESENDS,
    send: (payload, options) => postOpinion(creationForm(payload, sender()), options),
  });
  if (how === 'dropped') return;
  if (how === 'sent') {
    refreshLists(session.state().user.user_id, sond_group);
    return showPublished(inLanguage('Votre opinion a été publiée.', 'Your opinion has been published.'));
  }
  storage.cacheSondCaption.update((draft) => draft || sond_caption);
  if (how === 'failed') offerRetry(failed(), item, sendOpinion);
}

type Edit = { edited: OpinionRecord; payload: OpinionPayload };

/** `edited` is the opinion as it was when the edit began. */
export const updateOpinion = (edited: OpinionRecord, payload: OpinionPayload) =>
  sendEdit(newUnsent('edit', { edited, payload }));

export async function sendEdit(item: Unsent<Edit>): Promise<void> {
  const { edited, payload } = item.what;
  const { sond_id } = edited;
  const loadTime = async () => (await fetchOpinionDetail(sond_id)).sond_edited_at ?? '';
  const { how } = await opinionOutbox.run(item, {
    caption: payload.sond_caption,
    phases: ['compressing', 'updating'],
    resends: RESENDS,
    line: `edit ${sond_id}`,
    async before(signal) {
      // First, and without fail: the form numbers the files as they stand afterwards, and would replace the wrong one.
      for (const removal of removalsOf(edited, payload)) await removeMedia(sond_id, removal, signal);
      return loadTime();
    },
    hasArrived: async (before) => (await loadTime()) !== before,
    send: ({ payload }, options) => postUpdate(sond_id, updateForm(sond_id, payload, sender()), options),
  });
  if (how === 'dropped') return;
  if (how === 'sent') {
    refreshLists(edited.sond_user, edited.sond_group, payload.sond_group);
    showPublished(inLanguage('Votre opinion a été mis à jour.', 'Your opinion has been updated.'));
  } else if (how === 'failed') offerRetry(failed(), item, sendEdit);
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
    refreshLists(session.state().user.user_id, sond_group);
    showPublished(inLanguage('Votre opinion a été partagé.', 'Your opinion has been shared.'));
  } else if (outcome.how === 'failed') {
    if (!isRefused(outcome.failure)) offerRetry(failed(), item, sendShare);
    else {
      forgetUnsent(item);
      showAlert(text('opinion:sorry'), text('opinionScreen:errorOpinionShareExist'));
    }
  }
  await refreshShared(opinion.sond_id);
}

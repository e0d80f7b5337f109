import { isAborted, isRefused } from '@/core/api/ApiFailure';
import { hasFailed } from '@/core/api/delivery';
import { gone, withGoneCheck } from '@/core/api/goneCheck';
import { myAgoras } from '@/core/cache/myAgoras';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import { queryClient } from '@/core/cache/queryClient';
import type { DraftPlace, SavedDraft, Unsent } from '@/core/records/publishing';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { showGoneAlert } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { device } from '@/platform/device';
import { showAlert } from '@/platform/dialogs';
import { postOpinion, postShare } from './api';
import { hasText } from './draftText';
import { opinionLookup } from './publishedLookup';
import { offerRetry } from './offerRetry';
import { captionAsSent, creationForm, type Sender, shareForm } from './opinionForms';
import { dismiss, forgetUnsent, storedVersion, newUnsent } from './unsent';
import type { OpinionPayload, SharePayload } from './payloads';
import { refreshCounts, refreshLists, refreshShared } from './refreshLists';
import { showPublished } from './showPublished';
import { opinionOutbox } from './useOpinionContext';

// Nobody needs to wait for these: progress shows under the header, and a toast or a dialog tells the end. Only a new
// opinion takes the reader of Home back to its top.

export const RESENDS = 3;

export const senderInfo = (): Sender => ({
  isGold: !!session.state().user.user_gold,
  os: device.os === 'ios' ? 'iOS' : 'Android',
});

export const publishFailedText = () => text('opinionScreen:echecPublication');

type QueuedOpinion = OpinionPayload & {
  /** Where it was written. Its words wait there, for whom they are, while it is not on its way. */
  origin?: { place: DraftPlace; draft: SavedDraft };
};

/** Or was removed from it, or it has gone. */
const hasLeft = (agora: number) =>
  !!agora && !!queryClient.getQueryData(myAgoras.queryKey)?.agoras.every(({ ago_id }) => ago_id !== agora);

/** Only its members can open an agora's composer: the words of somebody who has left it wait in the tab's. */
const draftAt = (place: DraftPlace) => storage.opinionDraft(hasLeft(Number(place)) ? 'tab' : place);

async function findAgora(id: number) {
  await queryClient.fetchQuery(myAgoras);
  if (hasLeft(id)) throw gone();
}

/** Its files, as the composer's draft holds them. */
function filesOf({ sond_media, attachments, choices, sond_audio }: OpinionPayload) {
  const files = [
    ['sond_picture', sond_media],
    ...attachments.map((file, index) => [`ATTACHMENT_${index + 1}`, file]),
    ...choices.map(({ media }, index) => [`CHOICE_${index + 1}`, media]),
  ];
  const media = Object.fromEntries(files.filter(([, file]) => file));
  return { media, pickedAudio: sond_audio, audioTitle: sond_audio?.title ?? '' };
}

/** Without room in the tab its words can be copied. */
function tellNoAgora(words: string, isInTab: boolean) {
  const waits = inLanguage(
    " Votre opinion vous attend dans l'onglet Opinion.",
    ' Your opinion waits in the Opinion tab.',
  );
  const told = inLanguage("Cette agora n'est plus disponible.", 'This agora is no longer available.');
  showGoneAlert(isInTab ? '' : words, told + (isInTab ? waits : ''));
}

export const publishOpinion = (payload: OpinionPayload, origin?: QueuedOpinion['origin']) =>
  sendOpinion(newUnsent('opinion', { ...payload, origin }));

export async function sendOpinion(item: Unsent<QueuedOpinion>): Promise<void> {
  const { sond_caption, sond_group, publishingMoment, origin } = item.content;
  const isOfferedAgain = hasFailed(item.state);
  const first = origin && storage.opinionDraft(origin.place);
  const written = () => origin && draftAt(origin.place);
  const holdsIt = (draft = written()) => draft?.get()?.sond_caption === sond_caption;
  // Without words, a draft that an earlier run has left holds nothing.
  const isFree = (draft?: SavedDraft) => !draft || (isOfferedAgain && !hasText(draft));
  function giveBack() {
    if (first?.key !== written()?.key && holdsIt(first)) first?.set(null); // its user has left the agora since
    // No further try is offered there: its files would lie nowhere else.
    const files = hasLeft(sond_group) && filesOf(storedVersion(item).content);
    written()?.update((draft) => (isFree(draft) ? origin && { ...origin.draft, ...files } : draft));
  }
  for (const draft of [first, written()]) if (holdsIt(draft)) draft?.set(null);
  const outcome = await opinionOutbox.run(item, {
    ...opinionLookup(captionAsSent(sond_caption), { ago_id: sond_group, isPlanned: !!publishingMoment }),
    caption: sond_caption,
    phases: ['compressing', 'publishing'],
    resends: RESENDS,
    send(payload, options) {
      const sent = postOpinion(creationForm(payload, senderInfo()), options);
      return sond_group ? withGoneCheck(sent, () => findAgora(sond_group)) : sent;
    },
  });
  if (outcome.how === 'dropped') return;
  if (outcome.how === 'sent') {
    refreshLists(session.state().user.user_id, sond_group);
    return showPublished(inLanguage('Votre opinion a été publiée.', 'Your opinion has been published.'));
  }
  giveBack();
  if (outcome.how === 'failed')
    offerRetry(item, {
      // An opinion that failed before a restart isn't sent again, so its failure can't name the agora.
      failure: isOfferedAgain && hasLeft(sond_group) && isAborted(outcome.failure) ? gone() : outcome.failure,
      message: publishFailedText(),
      send: sendOpinion,
      tellGone: hasLeft(sond_group) ? () => tellNoAgora(sond_caption, holdsIt()) : undefined,
      onCancel() {
        giveBack();
        // Its words have gone back: what only looks for it must not take them again.
        const look = (left: typeof item) => sendOpinion({ ...left, content: { ...left.content, origin: undefined } });
        // While another one is being written, it has no place there: a later start offers it once more.
        if (!origin || holdsIt() || isOfferedAgain) dismiss(item, look);
      },
    });
}

export const shareOpinion = (share: SharePayload, onPublished?: () => void) =>
  sendShare(newUnsent('share', share), onPublished);

export async function sendShare(item: Unsent<SharePayload>, onPublished?: () => void): Promise<void> {
  const { opinion, sond_caption, sond_group } = item.content;
  const outcome = await opinionOutbox.run(item, {
    ...opinionLookup(sond_caption, { ago_id: sond_group, isShare: true }),
    caption: opinion.sond_caption ?? '',
    phases: ['sharing', 'sharing'],
    send: (share, options) =>
      withGoneCheck(postShare(shareForm(share), options), () => fetchOpinionDetail(opinion.sond_id)),
  });
  if (outcome.how === 'dropped') return;
  if (outcome.how === 'sent') {
    onPublished?.();
    refreshCounts(session.state().user.user_id, sond_group);
    showPublished(inLanguage('Votre opinion a été partagé.', 'Your opinion has been shared.'));
  } else if (outcome.how === 'failed') {
    if (!isRefused(outcome.failure))
      offerRetry(item, {
        ...outcome,
        message: publishFailedText(),
        send: (retried) => sendShare(retried, onPublished),
        tellGone: () => showGoneAlert(sond_caption),
      });
    else {
      forgetUnsent(item);
      showAlert(text('opinion:sorry'), text('opinionScreen:errorOpinionShareExist'));
    }
  }
  await refreshShared(opinion.sond_id);
}

import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { isPaymentRefused } from '@/core/api/ApiFailure';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { withShortTimeout } from '@/core/api/polling';
import { sponsoringKeys } from '@/core/cache/keys';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import { patchOpinion } from '@/core/cache/patchers';
import { reloadBalance } from '@/core/coins/gifts';
import { useLoadBeforePaying } from '@/core/coins/loadBeforePaying';
import { session } from '@/core/session/session';
import { showDefaultFailure, showFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { postSponsoring } from '../api';
import { type Order, priceOf, sponsoringRequest } from './order';

// Not in the screen's state: the user can leave and open the screen again while the order is being sent.
const ordering = createStore(() => false);

export const useIsOrdering = () => useStore(ordering);

export const ALREADY_SPONSORED = ['Cette opinion est déjà sponsorisée.', 'This opinion is already sponsored.'] as const;

/** Loads whether the opinion is sponsored. If so, updates all lists. */
async function isSponsored(sond_id: number): Promise<boolean> {
  const { sond_sponsored, sond_remaining_sponsored_views } = await fetchOpinionDetail(sond_id);
  if (sond_sponsored) patchOpinion({ sond_id, sond_sponsored, sond_remaining_sponsored_views });
  return !!sond_sponsored;
}

/**
 * Checks whether the opinion is sponsored already: by another phone, or by an earlier order whose answer was lost. Only
 * with the status `ready` can the user confirm. Runs on mount and after each order.
 */
export function useSponsoringStatus(sond_id: number) {
  const isOrdering = useIsOrdering();
  const check = useLoadBeforePaying(sponsoringKeys.status(sond_id), () => isSponsored(sond_id), !isOrdering);
  const status = check.status === 'ready' && check.data ? 'sponsored' : check.status;
  return { status, reload: check.reload } as const;
}

/**
 * Places the order for sponsoring an opinion, and shows the result. Resolves with false if it failed, or if another
 * order is being sent.
 */
export async function sponsoring(sond_id: number, order: Order): Promise<boolean> {
  if (ordering.getState()) return false;
  ordering.setState(true);
  const signal = session.signal();
  try {
    await sendIdempotent(
      async () => {
        await postSponsoring(sponsoringRequest(sond_id, order));
        patchOpinion({ sond_id, sond_sponsored: 1, sond_remaining_sponsored_views: order.views });
      },
      () => isSponsored(sond_id),
    );
    const balance = await withShortTimeout(reloadBalance()).catch(() => undefined);
    if (signal.aborted) return false;
    showSuccess(priceOf(order.views), balance);
    return true;
  } catch (failure) {
    const reason = isPaymentRefused(failure, [400, 402, 403, 422]) && (await refusalReason(sond_id));
    if (signal.aborted) return false;
    void reloadBalance();
    if (reason) showFailure(failure, text('profilEdit:sorry'), reason);
    else showDefaultFailure(failure, text('profilEdit:sorry'));
    return false;
  } finally {
    ordering.setState(false);
  }
}

/** `balance`: by the server. Undefined if it could not be loaded. */
function showSuccess(price: number, balance: number | undefined) {
  const success = inLanguage(
    `Vous avez sponsorisé votre opinion avec succès (${price} coins).`,
    `You have successfully sponsored your review (${price} coins).`,
  );
  const newBalance = inLanguage(`Nouveau solde: ${balance}.`, `New Balance: ${balance}.`);
  showAlert(text('opinion:congratulations'), balance === undefined ? success : `${success}\n${newBalance}`);
}

/** Why the server has refused the order. Its answer doesn't say whether the balance is too low. */
async function refusalReason(sond_id: number): Promise<string> {
  const isAlreadySponsored = await isSponsored(sond_id).catch(() => false);
  return isAlreadySponsored ? inLanguage(...ALREADY_SPONSORED) : text('profil:insufficientBalance');
}

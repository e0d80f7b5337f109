import { useQuery } from '@tanstack/react-query';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { isBalanceTooLow } from '@/core/api/ApiFailure';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { retry } from '@/core/api/retry';
import { sponsoringKeys } from '@/core/cache/keys';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import { patchOpinion } from '@/core/cache/patchers';
import { getUserBalance } from '@/core/coins/balance';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { showDefaultFailure, showFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { postSponsoring } from '../api';
import { type Order, priceOf, sponsoringRequest } from './order';

// Not in the screen's state: the user can leave and open the screen again while the order is being sent.
const ordering = createStore(() => false);

export const useIsOrdering = () => useStore(ordering);

/** Loads whether the opinion is sponsored. If so, updates all lists. */
async function isSponsored(sond_id: number): Promise<boolean> {
  const { sond_sponsored, sond_remaining_sponsored_views } = await fetchOpinionDetail(sond_id);
  if (sond_sponsored) patchOpinion({ sond_id, sond_sponsored, sond_remaining_sponsored_views });
  return !!sond_sponsored;
}

/**
 * Reloads the balance, and checks whether the opinion is sponsored already, since the answer to an earlier order may
 * have been lost. Only with the status `open` can the user confirm. Runs on mount and after each order.
 */
export function useSponsoringStatus(sond_id: number) {
  const isOrdering = useIsOrdering();
  const { data, isError, isFetching, refetch } = useQuery({
    queryKey: sponsoringKeys.status(sond_id),
    queryFn: async () => (await Promise.all([isSponsored(sond_id), getUserBalance()]))[0],
    enabled: !isOrdering,
    retry: false,
    gcTime: 0,
  });
  const status = isOrdering || isFetching ? 'waiting' : isError ? 'unknown' : data ? 'sponsored' : 'open';
  return { status, reload: () => void refetch() } as const;
}

/** Places the order for sponsoring an opinion, and shows the result. Resolves with false if it failed, or if another order is being sent. */
export async function sponsoring(sond_id: number, order: Order): Promise<boolean> {
  if (ordering.getState()) return false;
  ordering.setState(true);
  const signal = session.signal();
  const price = priceOf(order.views);
  const newBalance = (storage.userBalance.get() ?? price) - price;
  try {
    await sendIdempotent(
      async () => {
        await postSponsoring(sponsoringRequest(sond_id, order));
        patchOpinion({ sond_id, sond_sponsored: 1, sond_remaining_sponsored_views: order.views });
      },
      () => isSponsored(sond_id),
      { checkOnRefusal: true }, // an earlier order, whose answer was lost, may have succeeded
    );
    showSuccess(price, newBalance);
    return true;
  } catch (failure) {
    showError(failure);
    return false;
  } finally {
    ordering.setState(false);
    if (!signal.aborted) retry(() => getUserBalance()).catch(() => {});
  }
}

function showSuccess(price: number, newBalance: number) {
  showAlert(
    text('opinion:congratulations'),
    inLanguage(
      `Vous avez sponsorisé votre opinion avec succès (${price} coins).\nNouveau solde: ${newBalance}.`,
      `You have successfully sponsored your review (${price} coins).\nNew Balance: ${newBalance}.`,
    ),
  );
}

function showError(failure: unknown) {
  const title = text('profilEdit:sorry');
  if (isBalanceTooLow(failure, [400, 402, 403, 422])) showFailure(failure, title, text('profil:insufficientBalance'));
  else showDefaultFailure(failure, title);
}

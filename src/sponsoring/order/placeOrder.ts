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
import { showFailure, showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { postSponsoring } from '../api';
import { type Order, priceOf, sponsoringRequest } from './order';

// Not a screen's own state: it can be left and opened again while its order is on the way.
const ordering = createStore(() => false);

export const useIsOrdering = () => useStore(ordering);

/** Asks the back end. If it is, every card is told. */
async function isSponsored(sond_id: number): Promise<boolean> {
  const { sond_sponsored, sond_remaining_sponsored_views } = await fetchOpinionDetail(sond_id);
  if (sond_sponsored) patchOpinion({ sond_id, sond_sponsored, sond_remaining_sponsored_views });
  return !!sond_sponsored;
}

/**
 * What must be known before coins are spent: the balance, and whether an earlier order has gone through unheard. It is
 * asked anew whenever the caller is drawn, and after every order.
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
  const standing = isOrdering || isFetching ? 'waiting' : isError ? 'unknown' : data ? 'sponsored' : 'open';
  return { standing, askAgain: () => void refetch() } as const;
}

/** Sends one order at a time and tells the user how it ended. Resolves with whether the opinion is sponsored now. */
export async function sponsoring(sond_id: number, order: Order): Promise<boolean> {
  if (ordering.getState()) return false;
  ordering.setState(true);
  const signal = session.signal();
  const price = priceOf(order.views);
  const left = (storage.userBalance.get() ?? price) - price;
  try {
    await sendIdempotent(
      async () => {
        await postSponsoring(sponsoringRequest(sond_id, order));
        patchOpinion({ sond_id, sond_sponsored: 1, sond_remaining_sponsored_views: order.views });
      },
      () => isSponsored(sond_id),
      { checkOnRefusal: true }, // by an earlier order whose end nobody knew
    );
    congratulate(price, left);
    return true;
  } catch (failure) {
    apologise(failure);
    return false;
  } finally {
    ordering.setState(false);
    if (!signal.aborted) retry(() => getUserBalance()).catch(() => {});
  }
}

function congratulate(price: number, left: number) {
  showAlert(
    text('opinion:congratulations'),
    inLanguage(
      `Vous avez sponsorisé votre opinion avec succès (${price} coins).\nNouveau solde: ${left}.`,
      `You have successfully sponsored your review (${price} coins).\nNew Balance: ${left}.`,
    ),
  );
}

function apologise(failure: unknown) {
  const title = text('profilEdit:sorry');
  if (isBalanceTooLow(failure, [400, 402, 403, 422])) showFailure(failure, title, text('profil:insufficientBalance'));
  else showDefaultFailure(failure, title);
}

import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { isAborted, isBalanceTooLow } from '../api/ApiFailure';
import { call } from '../api/call';
import { isId } from '../api/checks';
import { sendWithoutDuplicate } from '../api/exactlyOnce';
import { retry } from '../api/retry';
import { newestOf } from '../cache/newestCachedId';
import type { Person } from '../people/person';
import type { GiftType } from '../records/wallet';
import { session } from '../session/session';
import { showDefaultFailure } from '../ui/showFailure';
import { getUserBalance, loadMoved, newestMoved } from './balance';

/** For an opinion's author, or for a user. */
type Addressee = { recom_sond_id: number } | { recom_user_id: number };
export type GiftRequest = Addressee & { recom_type_id: number; recom_text: string };

const names = ({ user_surname, user_name }: Person) => `${user_surname ?? ''} ${user_name ?? ''}`;

/** What the receiver reads of it. */
export const giftText = ({ type_recom_name, type_recom_value }: GiftType, word = 'gift') =>
  `${names(session.state().user)} vous avez offert un ${word} ${type_recom_name} soit ${type_recom_value} coin(s).`;

/** Never sent twice: it moves coins. */
export function postGift<Answer>(to: Addressee, gift: GiftType, recom_text = giftText(gift)) {
  const body: GiftRequest = { ...to, recom_type_id: gift.type_recom_id, recom_text };
  return call<Answer>('api/recompenses', { method: 'POST', body });
}

export const reloadBalance = () => retry(() => getUserBalance()).catch(() => undefined);

/** Whether such a gift is among the coins that were moved after `newest`. */
async function hasArrived({ type_recom_value }: GiftType, { user_id }: Person, newest: number): Promise<boolean> {
  return (await loadMoved()).some(
    (row) =>
      row.transac_id > newest &&
      row.transac_type === 'Gift' &&
      row.transac_user_id === session.state().user.user_id &&
      (!user_id || !row.transac_receiver_id || row.transac_receiver_id === user_id) &&
      Math.abs(Number(row.transac_coins)) === Number(type_recom_value), // what went may be told as less than nothing
  );
}

async function congratulate({ type_recom_name: gift }: GiftType, receiver: Person, isBrief: boolean) {
  const lineBreak = isBrief ? '' : '\n';
  const balance = await reloadBalance();
  if (balance === undefined) return;
  showAlert(
    text('opinion:congratulations'),
    inLanguage(
      `Vous avez offert un gift ${gift} à  ${names(receiver)}. ${lineBreak}Votre nouveau solde est de ${balance} coin(s).`,
      `You have gifted ${gift} to ${names(receiver)}. ${lineBreak}Your new balance is ${balance} coin(s).`,
    ),
  );
}

// Not a sheet's own state: a list may take the sheet away while its gift is on the way, and draw a new one.
const sending = createStore(() => false);

export const useIsSendingGift = () => useStore(sending);

/** Makes the request, by `postGift`. */
export type Give = (gift: GiftType) => Promise<unknown>;

/** Sends one gift at a time, tells the user how it ended, and keeps the balance true. Resolves with whether it was given. */
export async function sendGifts(gift: GiftType, receiver: Person, give: Give, isBrief = false): Promise<boolean> {
  const isGiven = await giveOnce(gift, receiver, give);
  if (isGiven) void congratulate(gift, receiver, isBrief);
  return isGiven;
}

/** The same, where the caller has words of its own for a success, and then reloads the balance. */
export async function giveOnce(gift: GiftType, receiver: Person, give: Give): Promise<boolean> {
  if (sending.getState()) return false;
  sending.setState(true);
  try {
    if (!isId(gift.type_recom_id)) throw new Error('A gift without an id');
    await sendWithoutDuplicate({
      name: `gift ${gift.type_recom_id} ${receiver.user_id}`,
      loadBaseline: async () => newestOf(await loadMoved(), 'transac_id'),
      cachedBaseline: newestMoved,
      send: () => give(gift),
      find: (newest) => hasArrived(gift, receiver, newest),
    });
    return true;
  } catch (failure) {
    if (isAborted(failure)) return false;
    void reloadBalance(); // coins may have gone before, on another phone
    if (isBalanceTooLow(failure))
      showAlert(text('opinion:sorry'), text('opinion:insufficientBalanceBuyCoinsAndTryAgain'));
    else showDefaultFailure(failure);
    return false;
  } finally {
    sending.setState(false);
  }
}

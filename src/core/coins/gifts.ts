import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { isUnanswered } from '../api/ApiFailure';
import { ApiFailure, call } from '../api/call';
import { isId } from '../api/checks';
import { retry } from '../api/retry';
import type { Person } from '../people/person';
import type { GiftType } from '../records/wallet';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { getUserBalance } from './balance';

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

/** Where only the answer was lost, the coins tell that the gift has arrived. */
async function hasArrived({ type_recom_value }: GiftType, coinsBefore: number | undefined): Promise<boolean> {
  const coins = await reloadBalance();
  return type_recom_value > 0 && coinsBefore !== undefined && coins === coinsBefore - type_recom_value;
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
  const isGiven = await giveOnce(gift, give);
  if (isGiven) void congratulate(gift, receiver, isBrief);
  return isGiven;
}

/** The same, where the caller has words of its own for a success, and then reloads the balance. */
export async function giveOnce(gift: GiftType, give: Give): Promise<boolean> {
  if (sending.getState()) return false;
  sending.setState(true);
  const coinsBefore = storage.userBalance.get();
  const signal = session.signal();
  try {
    if (!isId(gift.type_recom_id)) throw new Error('A gift without an id');
    await give(gift);
    return true;
  } catch (failure) {
    const { kind, status } = failure instanceof ApiFailure ? failure : { kind: undefined, status: undefined };
    if (kind === 'aborted') return false;
    if (!isUnanswered(failure)) {
      void reloadBalance(); // the coins may have gone all the same, or before, on another phone
    } else {
      const isThere = await hasArrived(gift, coinsBefore);
      if (signal.aborted) return false;
      if (isThere) return true;
    }
    const isTooDear = kind === 'refused' || status === 400;
    showAlert(
      text('opinion:sorry'),
      text(isTooDear ? 'opinion:insufficientBalanceBuyCoinsAndTryAgain' : 'opinion:anErrorHasOccurredTryAgain'),
    );
    return false;
  } finally {
    sending.setState(false);
  }
}

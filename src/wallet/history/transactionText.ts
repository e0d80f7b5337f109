import { fullName, type Person } from '@/core/people/person';
import type { Transaction } from '@/core/records/wallet';
import type { TextKey } from '@/i18n/texts';

/** Leaves out the names of a deleted account. */
const withName = (text: string, person: Person | null) =>
  [text, person && fullName(person), person?.user_username && `(@${person.user_username})`].filter(Boolean).join(' ');

/** Describes a transaction from the view of the user `me`. */
export function getTransactionType(transaction: Transaction, me: number, text: (key: TextKey) => string): string {
  const { transac_type, transac_user_id, transac_receiver_id, user, receiver } = transaction;
  if (transac_type === 'Reload') return text('profil:buyingCoins');
  if (transac_type === 'Sponsoring') return text('profil:sponsoredOpinion');
  if (transac_type !== 'Gift') return '';
  if (transac_receiver_id === me) return withName(text('profil:giftReceivedFrom'), user);
  return transac_user_id === me ? withName(text('profil:sendGiftTo'), receiver) : '';
}

export const isSpent = ({ transac_type, transac_user_id }: Transaction, me: number) =>
  transac_type === 'Sponsoring' || (transac_type === 'Gift' && transac_user_id === me);

/** A gift gets no sign, since the coins of a sent one may be negative already. */
const SIGNS: Partial<Record<string, string>> = { Reload: '+', Sponsoring: '-', Gift: '' };

/** Empty for an unknown type of transaction, or if the server sends no coins. */
const signed = (sign: string | undefined, coins: number | null | undefined, word: string) =>
  sign === undefined || coins === undefined || coins === null ? '' : `${sign}${coins} ${word}`;

/** The coins in the list: "+400 coins". */
export function getCoins(transaction: Transaction, me: number): string {
  const { transac_type, transac_coins } = transaction;
  const isReceivedGift = transac_type === 'Gift' && !isSpent(transaction, me);
  const word = Math.abs(transac_coins) === 1 ? 'coin' : 'coins';
  return signed(isReceivedGift ? '+' : SIGNS[transac_type], transac_coins, word);
}

/** The coins on the detail screen. Sender and receiver see the same text, and the word is always "coins". */
export const coinsInDetail = ({ transac_type, transac_coins }: Transaction) =>
  signed(SIGNS[transac_type], transac_coins, 'coins');

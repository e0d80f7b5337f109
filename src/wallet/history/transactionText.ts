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

const SIGNS: Partial<Record<string, string>> = { Reload: '+', Gift: '', Sponsoring: '-' };

const signed = (sign: string | undefined, coins: number | null | undefined, word: string) =>
  sign === undefined || coins === undefined || coins === null ? '' : `${sign}${coins} ${word}`;

/** The coins in the list: "+400 coins". */
export function getCoins(transaction: Transaction, me: number): string {
  const { transac_type, transac_coins } = transaction;
  const sign = transac_type === 'Gift' && !isSpent(transaction, me) ? '+' : SIGNS[transac_type];
  return signed(sign, transac_coins, Math.abs(transac_coins) === 1 ? 'coin' : 'coins');
}

/** The coins on the detail screen: the same text for sender and receiver. */
export const coinsInDetail = ({ transac_type, transac_coins }: Transaction) =>
  signed(SIGNS[transac_type], transac_coins, 'coins');

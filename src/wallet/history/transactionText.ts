import { fullName, type Person } from '@/core/people/person';
import type { Transaction } from '@/core/records/wallet';
import type { TextKey } from '@/i18n/texts';

/** An account that is gone has no names left. */
const named = (words: string, person: Person | null) =>
  [words, person && fullName(person), person?.user_username && `(@${person.user_username})`].filter(Boolean).join(' ');

/** What a movement was, to the user `me`. */
export function getTransactionType(transaction: Transaction, me: number, text: (key: TextKey) => string): string {
  const { transac_type, transac_user_id, transac_receiver_id, user, receiver } = transaction;
  if (transac_type === 'Reload') return text('profil:buyingCoins');
  if (transac_type === 'Sponsoring') return text('profil:sponsoredOpinion');
  if (transac_type !== 'Gift') return '';
  if (transac_receiver_id === me) return named(text('profil:giftReceivedFrom'), user);
  return transac_user_id === me ? named(text('profil:sendGiftTo'), receiver) : '';
}

export const isSpent = ({ transac_type, transac_user_id }: Transaction, me: number) =>
  transac_type === 'Sponsoring' || (transac_type === 'Gift' && transac_user_id === me);

const SIGNS: Partial<Record<string, string>> = { Reload: '+', Gift: '', Sponsoring: '-' };

const signed = (sign: string | undefined, coins: number | null | undefined, word: string) =>
  sign === undefined || coins === undefined || coins === null ? '' : `${sign}${coins} ${word}`;

/** The coins of a row: "+400 coins". */
export function getCoins(transaction: Transaction, me: number): string {
  const { transac_type, transac_coins } = transaction;
  const sign = transac_type === 'Gift' && !isSpent(transaction, me) ? '+' : SIGNS[transac_type];
  return signed(sign, transac_coins, Math.abs(transac_coins) === 1 ? 'coin' : 'coins');
}

/** The coins among the details, which read the same for sender and receiver. */
export const coinsInDetail = ({ transac_type, transac_coins }: Transaction) =>
  signed(SIGNS[transac_type], transac_coins, 'coins');

import { giftTypes } from '../cache/persistedLists';
import { queryClient } from '../cache/queryClient';
import type { GiftType, Transaction } from '../records/wallet';
import { storage } from '../storage/storage';

/** This gift unlocks the chat with its receiver, for both people. */
export const isRoyalty = ({ type_recom_tag }: GiftType) => type_recom_tag === 'ROYALTY';

/**
 * Stores whose chats the transactions have unlocked, since the app loads only the newest transactions. They don't name
 * their gift, so it is recognised by its price.
 */
export function storeUnlockedChats(transactions: Transaction[]) {
  const gifts = queryClient.getQueryData(giftTypes.queryKey) ?? storage.giftsPrice.get();
  const price = Number(gifts?.find(isRoyalty)?.type_recom_value);
  const user_ids = transactions
    // Spent coins may be negative.
    .filter(({ transac_type, transac_coins }) => transac_type === 'Gift' && Math.abs(Number(transac_coins)) === price)
    .flatMap(({ transac_user_id, transac_receiver_id }) =>
      transac_receiver_id ? [transac_user_id, transac_receiver_id] : [],
    );
  if (user_ids.every(isChatUnlocked)) return;
  storage.unlockedChats.update((stored) => ({ ...stored, ...Object.fromEntries(user_ids.map((id) => [id, true])) }));
}

export const isChatUnlocked = (user_id: number) => !!storage.unlockedChats.get()?.[user_id];

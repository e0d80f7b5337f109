import { isBuddy } from '@/audience/relationState';
import { loadNewestMessageId } from '@/chat/messages/findMessage';
import { queryClient } from '@/core/cache/queryClient';
import { giftText, giveOnce, loadGiftTypes, postGift, reloadBalance } from '@/core/coins/gifts';
import { loadBeforePaying } from '@/core/coins/loadBeforePaying';
import { fullName } from '@/core/people/person';
import { postPush, sendPushToUser } from '@/core/push/sendPushToUser';
import type { ProfileDetails, User } from '@/core/records/profile';
import type { GiftType, Transaction } from '@/core/records/wallet';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { userProfileQuery } from '../api';

/** The price of the gift "Royalty", in coins. */
export const UNLOCK_PRICE = 2000;

export const isRoyalty = ({ type_recom_tag }: GiftType) => type_recom_tag === 'ROYALTY';

/** Whether the viewer can chat with the user without paying, as far as the two records show. */
export const isChatFree = (user: ProfileDetails, viewer: Pick<User, 'user_gold'>) =>
  user.user_type === 'PAGE' || isBuddy(user) || !!viewer.user_gold;

/**
 * Whether the transaction unlocked the chat with the user, for both of them. Transactions don't name their gift, so it
 * is recognised by its price.
 */
function hasUnlocked(transaction: Transaction, user_id: number, royalty: GiftType): boolean {
  const { transac_type, transac_user_id, transac_receiver_id, transac_coins } = transaction;
  const isWithUser = [transac_user_id, transac_receiver_id].includes(user_id);
  const price = Math.abs(Number(transac_coins)); // spent coins may be negative
  return transac_type === 'Gift' && isWithUser && price === Number(royalty.type_recom_value);
}

/**
 * Like `isChatFree`, by data that is loaded now. The chat is also free if one of the two has written or has unlocked
 * it. An unlocking gift without any message is found only among the newest transactions.
 */
export async function loadIsChatFree({ user_id }: ProfileDetails): Promise<boolean> {
  const { data, transactions } = await loadBeforePaying(() =>
    Promise.all([
      refreshUser(),
      queryClient.fetchQuery({ ...userProfileQuery(user_id), retry: false }),
      loadNewestMessageId(user_id),
      loadGiftTypes(),
    ]),
  );
  const [viewer, user, newestMessageId, gifts] = data;
  if (newestMessageId > 0) return true;
  const isAccessible = 'user_id' in user; // not if the account is suspended, for example
  if (isAccessible && isChatFree(user, viewer)) return true;
  const royalty = gifts.find(isRoyalty);
  return !!royalty && transactions.some((transaction) => hasUnlocked(transaction, user_id, royalty));
}

/** Sends the user the gift, then opens the private conversation. A failure is shown, and nothing opens. */
export async function handleSendGift(
  user: ProfileDetails,
  gift: GiftType | undefined,
  openChat: () => void,
): Promise<void> {
  if (!gift) return showDefaultFailure(new Error('No gift to unlock with'));
  const giftMessage = giftText(gift, 'gifts');
  let token = '';
  const isGiven = await giveOnce(gift, user, async () => {
    const answer = await postGift<{ success: true; user_token?: string }>(
      { recom_user_id: user.user_id },
      gift,
      giftMessage,
    );
    token = answer.user_token ?? '';
  });
  if (!isGiven) return;

  void reloadBalance();
  openChat();
  const name = fullName(user);
  const gifted = inLanguage(
    `Vous avez offert un gifts ${gift.type_recom_name} à  ${name}.`,
    `You have gifted ${gift.type_recom_name} to ${name}.`,
  );
  showAlert('One to One', `${text('opinion:congratulations')}\n${gifted}`);
  const push = { title: 'Félicitation', body: giftMessage, path: `/one-to-one/${session.state().user.user_id}` };
  void (token ? postPush(token, push) : sendPushToUser(user.user_id, () => push)); // a lost answer contains no token
}

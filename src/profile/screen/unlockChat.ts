import { isBuddy } from '@/audience/relationState';
import { loadNewestMessageId } from '@/chat/messages/findMessage';
import { queryClient } from '@/core/cache/queryClient';
import { giftText, giveOnce, loadGiftTypes, postGift, reloadBalance } from '@/core/coins/gifts';
import { loadBeforePaying } from '@/core/coins/loadBeforePaying';
import { isChatUnlocked, storeUnlockedChats } from '@/core/coins/unlockedChats';
import { fullName } from '@/core/people/person';
import { postPush, sendPushToUser } from '@/core/push/sendPushToUser';
import type { ProfileDetails, User } from '@/core/records/profile';
import type { GiftType } from '@/core/records/wallet';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { userProfileQuery } from '../api';

/** The price of the gift "Royalty", in coins. */
export const UNLOCK_PRICE = 2000;

/** Whether the viewer can chat with the user without paying, as far as the two records show. */
export const isChatFree = (user: ProfileDetails, viewer: Pick<User, 'user_gold'>) =>
  user.user_type === 'PAGE' || isBuddy(user) || !!viewer.user_gold;

/**
 * Like `isChatFree`, by data that is loaded now. The chat is also free if one of the two has written or has unlocked
 * it.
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
  const [viewer, user, newestMessageId] = data;
  if (newestMessageId > 0) return true;
  const isAccessible = 'user_id' in user; // not if the account is suspended, for example
  if (isAccessible && isChatFree(user, viewer)) return true;
  storeUnlockedChats(transactions);
  return isChatUnlocked(user_id);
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
  // Always in French.
  const push = { title: 'Félicitation', body: giftMessage, path: `/one-to-one/${session.state().user.user_id}` };
  void (token ? postPush(token, push) : sendPushToUser(user.user_id, () => push)); // a lost answer contains no token
}

import { giftText, giveOnce, postGift, reloadBalance } from '@/core/coins/gifts';
import { fullName } from '@/core/people/person';
import { postPush, sendPushToUser } from '@/core/push/sendPushToUser';
import type { ProfileDetails } from '@/core/records/profile';
import type { GiftType } from '@/core/records/wallet';
import { session } from '@/core/session/session';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';

/** In coins. */
export const UNLOCK_PRICE = 2000;

export const isRoyalty = ({ type_recom_tag }: GiftType) => type_recom_tag === 'ROYALTY';

/** Sends the user the gift, then opens the private conversation. A failure is shown, and nothing opens. */
export async function handleSendGift(
  user: ProfileDetails,
  gift: GiftType | undefined,
  openChat: () => void,
): Promise<void> {
  if (!gift) return showDefaultFailure(new Error('No gift to unlock with'));
  const words = giftText(gift, 'gifts');
  let token = '';
  const isGiven = await giveOnce(gift, user, async () => {
    const answer = await postGift<{ success: true; user_token?: string }>({ recom_user_id: user.user_id }, gift, words);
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
  const push = { title: 'Félicitation', body: words, path: `/one-to-one/${session.state().user.user_id}` };
  void (token ? postPush(token, push) : sendPushToUser(user.user_id, () => push)); // a lost answer contains no token
}

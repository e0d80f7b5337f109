import { postGift } from '@/core/coins/gifts';
import { GiftSheet } from '@/core/coins/GiftSheet';
import type { Person } from '@/core/people/person';

type Props = { open: boolean; onClose: () => void; receiver: Person & { user_id: number } };

/** Gives a user a gift, from a conversation or a profile. The chosen gift stays selected while the sheet is mounted. */
export function ActionSheetTchatGifts(props: Props) {
  return <GiftSheet {...props} isBrief give={(gift) => postGift({ recom_user_id: props.receiver.user_id }, gift)} />;
}

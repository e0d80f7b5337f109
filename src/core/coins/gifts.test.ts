import { waitFor } from '@testing-library/react-native';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { call } from '../api/call';
import type { GiftType } from '../records/wallet';
import { storage } from '../storage/storage';
import { getUserBalance } from './balance';
import { postGift, sendGifts } from './gifts';

jest.mock('@/platform/dialogs');

withLocalBackEnd();
beforeEach(() => jest.clearAllMocks());

test.each([
  ['taken', null, true, 'Ben Whitaker'],
  ['refused', { status: 400 }, false, text('opinion:insufficientBalanceBuyCoinsAndTryAgain')],
  ['taken, but its answer lost', { lose: true }, true, text('opinion:anErrorHasOccurredTryAgain')],
])('after a gift that is %s the user is told, and the balance is true', async (_name, rule, coinsWent, words) => {
  const [gift] = (await call<GiftType[]>('api/types_recompenses', { bare: true })) as [GiftType];
  const left = (await getUserBalance()) - (coinsWent ? gift.type_recom_value : 0);
  if (rule) await dev('rule', { method: 'POST', path: 'api/recompenses', ...rule });

  const ben = { user_surname: 'Ben', user_name: 'Whitaker' };
  expect(await sendGifts(gift, ben, postGift({ recom_user_id: 2 }, gift))).toBe(!rule);
  await waitFor(() => {
    expect(storage.userBalance.get()).toBe(left);
    expect(jest.mocked(showAlert).mock.calls).toEqual([[expect.any(String), expect.stringContaining(words)]]);
  });
});

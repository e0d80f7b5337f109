import { waitFor } from '@testing-library/react-native';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { ApiFailure } from '../api/ApiFailure';
import { call } from '../api/call';
import type { GiftType } from '../records/wallet';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { getUserBalance } from './balance';
import { postGift, sendGifts } from './gifts';

jest.mock('@/platform/dialogs');
jest.mock('../api/retry');

withLocalBackEnd();
beforeEach(() => jest.clearAllMocks());

const toBen = (gift: GiftType) => postGift({ recom_user_id: 2 }, gift);

test.each([
  ['accepted', null, true, 'Ben Whitaker'],
  ['refused', { status: 400 }, false, text('opinion:insufficientBalanceBuyCoinsAndTryAgain')],
  ['refused by the receiver', { status: 403 }, false, 'ne peut pas recevoir ce cadeau'],
  ['accepted, but its answer is lost', { lose: true }, true, 'Ben Whitaker'],
  ['neither accepted nor refused by the answer', { body: {} }, false, text('opinion:anErrorHasOccurredTryAgain')],
])('the message and the balance after a gift that is %s', async (_, rule, isSpent, message) => {
  const [gift] = (await call<GiftType[]>('api/types_recompenses', { withoutSuccessFlag: true })) as [GiftType];
  const expectedBalance = (await getUserBalance()) - (isSpent ? gift.type_recom_value : 0);
  if (rule) await dev('rule', { method: 'POST', path: 'api/recompenses', ...rule });
  storage.userBalance.set(expectedBalance + 5000); // spent on another phone

  const ben = { user_surname: 'Ben', user_name: 'Whitaker' };
  expect(await sendGifts(gift, ben, toBen)).toBe(isSpent);
  await waitFor(() => {
    expect(storage.userBalance.get()).toBe(expectedBalance);
    expect(jest.mocked(showAlert).mock.calls).toEqual([[expect.any(String), expect.stringContaining(message)]]);
  });
});

test('a gift that never arrives counts as failed, although the same gift was sent before', async () => {
  const [gift] = (await call<GiftType[]>('api/types_recompenses', { withoutSuccessFlag: true })) as [GiftType];
  expect(await sendGifts(gift, {}, toBen)).toBe(true);
  await dev('rule', { method: 'POST', path: 'api/recompenses', drop: true });
  expect(await sendGifts(gift, {}, toBen)).toBe(false);
});

test('a gift that never arrived is sent again, although another person got the same gift meanwhile', async () => {
  const gifts = await call<GiftType[]>('api/types_recompenses', { withoutSuccessFlag: true });
  const gift = gifts.find(({ type_recom_value }) => type_recom_value > 0)!;
  await getUserBalance();
  await dev('rule', { method: 'GET', path: 'api/transactions', status: 500 });
  await dev('rule', { method: 'POST', path: 'api/recompenses', drop: true });
  expect(await sendGifts(gift, { user_id: 2 }, toBen)).toBe(false);
  expect(await sendGifts(gift, { user_id: 3 }, () => postGift({ recom_user_id: 3 }, gift))).toBe(true);
  const give = jest.fn(toBen);
  expect(await sendGifts(gift, { user_id: 2 }, give)).toBe(true);
  expect(give).toHaveBeenCalled();
});

test('no gift is sent while another is being sent, nor one without an id', async () => {
  const [gift] = (await call<GiftType[]>('api/types_recompenses', { withoutSuccessFlag: true })) as [GiftType];
  const give = jest.fn(toBen);
  expect(await sendGifts({ ...gift, type_recom_id: 0 }, {}, give)).toBe(false);
  expect(await Promise.all([sendGifts(gift, {}, give), sendGifts(gift, {}, give)])).toEqual([true, false]);
  expect(give).toHaveBeenCalledTimes(1);
  await waitFor(() => expect(showAlert).toHaveBeenCalledTimes(2));
});

test('a gift that is being sent at the sign-out shows no message, and the next account can send gifts', async () => {
  const [gift] = (await call<GiftType[]>('api/types_recompenses', { withoutSuccessFlag: true })) as [GiftType];
  await dev('rule', { method: 'POST', path: 'api/recompenses', delay: 500, status: 500 });
  const hanging = sendGifts(gift, {}, toBen);
  session.dispatch({ type: 'SIGN_OUT' });
  expect(await hanging).toBe(false);
  expect(showAlert).not.toHaveBeenCalled();

  await signInAs('ben');
  const give = jest.fn().mockRejectedValue(new ApiFailure('refused', 'No'));
  await sendGifts(gift, {}, give);
  expect(give).toHaveBeenCalled();
});

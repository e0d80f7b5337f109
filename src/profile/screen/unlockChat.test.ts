import { approveBuddy, requestBuddyFromProfile } from '@/audience/buddyCalls';
import { sendMessage } from '@/chat/api';
import { getUserBalance } from '@/core/coins/balance';
import { loadGiftTypes, postGift } from '@/core/coins/gifts';
import { isRoyalty } from '@/core/coins/unlockedChats';
import type { ProfileDetails } from '@/core/records/profile';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { loadIsChatFree } from './unlockChat';

withLocalBackEnd();

const [AWA, BEN, CHLOE] = [1, 2, 3];

/** Chloe has no relations. */
const loadAsChloe = async (user_id: number) => {
  await signInAs('chloe');
  return loadIsChatFree({ user_id } as ProfileDetails);
};
const sendRoyalty = async (to: number) => postGift({ recom_user_id: to }, (await loadGiftTypes()).find(isRoyalty)!);

test.each<[isFree: boolean, when: string, user_id: number, prepare: () => Promise<unknown>]>([
  [false, 'the user is a stranger', BEN, async () => {}],
  [false, 'others have written to each other', BEN, () => sendMessage(BEN, 'Salut')],
  [true, 'the user has written', AWA, () => sendMessage(CHLOE, 'Salut')],
  [true, 'the user has unlocked it', AWA, () => sendRoyalty(CHLOE)],
  [
    true,
    'the viewer has unlocked it',
    BEN,
    async () => {
      await sendRoyalty(CHLOE); // gives her the coins
      await signInAs('chloe');
      await sendRoyalty(BEN);
    },
  ],
  [
    true,
    'the viewer has unlocked it before many other gifts',
    BEN,
    async () => {
      await sendRoyalty(CHLOE);
      await signInAs('chloe');
      await sendRoyalty(BEN);
      await getUserBalance();
      const [cheapest] = (await loadGiftTypes()).toSorted((a, b) => a.type_recom_value - b.type_recom_value);
      await signInAs('awa');
      for (let n = 0; n < 20; n++) await postGift({ recom_user_id: CHLOE }, cheapest!);
    },
  ],
  [
    true,
    'the user has accepted the buddy request',
    AWA,
    async () => {
      await signInAs('chloe');
      await requestBuddyFromProfile.send(AWA);
      await signInAs('awa');
      await approveBuddy.send(CHLOE);
    },
  ],
])('a chat is free: %p, if %s', async (isFree, _, user_id, prepare) => {
  await prepare();
  expect(await loadAsChloe(user_id)).toBe(isFree);
});

test('nothing is offered if a part of the data fails to load', async () => {
  await signInAs('chloe');
  await dev('rule', { method: 'GET', path: `api/one/${BEN}`, status: 500 });
  await expect(loadAsChloe(BEN)).rejects.toThrow();
});

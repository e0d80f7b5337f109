import { call } from '@/core/api/call';
import { storage } from '@/core/storage/storage';
import { dev, signInAs, withLocalBackEnd } from '../../tests/localBackEnd';
import { fetchOpinionProfile, fetchUserProfile } from './api';

withLocalBackEnd();

const AWA = 1;

it('puts the pinned opinion in front of all others, once', async () => {
  const second = await fetchOpinionProfile(AWA, 2);
  const oldest = second.data.at(-1)!;
  await call(`api/opinions/${oldest.sond_id}/pinn`, { method: 'POST' });
  const pages = [await fetchOpinionProfile(AWA, 1), await fetchOpinionProfile(AWA, 2)];
  const ids = pages.flatMap(({ data }) => data.map(({ sond_id }) => sond_id));
  expect(ids[0]).toBe(oldest.sond_id);
  expect(ids.filter((id) => id === oldest.sond_id)).toHaveLength(1);
});

it.each([{}, { success: false }])('shows the opinions of a profile with %j beside them', async (success) => {
  const { data } = await fetchOpinionProfile(AWA, 2);
  const body = { ...success, opinions: { data }, pinned_opinion: null };
  await dev('rule', { method: 'GET', path: `api/profile/user-profile-opinions/${AWA}`, body });
  expect((await fetchOpinionProfile(AWA, 1)).data).toEqual(data);
  await dev('rule', { method: 'GET', path: `api/profile/user-profile-opinions/${AWA}`, body: { success: false } });
  await expect(fetchOpinionProfile(AWA, 1)).rejects.toMatchObject({ kind: 'refused' }); // no further try
});

it.each([
  [7, 'BLOCKED'],
  [8, 'SUSPENDED'],
  [9, expect.any(String)],
  [999_999, expect.any(String)],
])('tells why the profile of %i is not shown', async (user_id, type) => {
  expect(await fetchUserProfile(user_id)).toMatchObject({ success: false, type });
});

it('takes a refusal without a reason for no profile, though it names the user', async () => {
  const body = { success: false, user_id: 2, user_surname: 'Ben' };
  await dev('rule', { method: 'GET', path: 'api/profile/user-profile-details/2', body });
  expect(await fetchUserProfile(2)).toEqual({ success: false, type: '' });
});

it('keeps the likes and the coins of the own profile alone', async () => {
  storage.userBalance.set(undefined);
  await signInAs('awa');
  await fetchUserProfile(2);
  expect([storage.userLikes.get(), storage.userBalance.get()]).toEqual([undefined, undefined]);
  const own = await fetchUserProfile(AWA);
  expect(own).toMatchObject({ sond_soutiens_count: String(storage.userLikes.get()), user_wallet_balance: 20_000 });
  expect(storage.userBalance.get()).toBe(20_000);
});

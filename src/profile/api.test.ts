import { call } from '@/core/api/call';
import { storage } from '@/core/storage/storage';
import { dev, signInAs, withLocalBackEnd } from '../../tests/localBackEnd';
import { fetchOpinionProfile, fetchUserProfile } from './api';

withLocalBackEnd();

const AWA = 1;

it('lists the pinned opinion only once, before all others', async () => {
  const lastPage = await fetchOpinionProfile(AWA, 2);
  const oldest = lastPage.data.at(-1)!;
  await call(`api/opinions/${oldest.sond_id}/pinn`, { method: 'POST' });
  const pages = [await fetchOpinionProfile(AWA, 1), await fetchOpinionProfile(AWA, 2)];
  const ids = pages.flatMap(({ data }) => data.map(({ sond_id }) => sond_id));
  expect(ids[0]).toBe(oldest.sond_id);
  expect(ids.filter((id) => id === oldest.sond_id)).toHaveLength(1);
});

it.each([{}, { success: false }])('returns the opinions of an answer that also contains %j', async (successFlag) => {
  const { data } = await fetchOpinionProfile(AWA, 2);
  const body = { ...successFlag, opinions: { data }, pinned_opinion: null };
  await dev('rule', { method: 'GET', path: `api/profile/user-profile-opinions/${AWA}`, body });
  expect((await fetchOpinionProfile(AWA, 1)).data).toEqual(data);
  await dev('rule', { method: 'GET', path: `api/profile/user-profile-opinions/${AWA}`, body: { success: false } });
  await expect(fetchOpinionProfile(AWA, 1)).rejects.toMatchObject({ kind: 'refused' }); // and is not retried
});

it.each([
  ['has blocked the viewer', 7, 'BLOCKED'],
  ['is suspended', 8, 'SUSPENDED'],
  ['is deactivated', 9, 'DEACTIVATED'],
  ['does not exist', 999_999, 'DEACTIVATED'],
])('returns the reason if the profile is not shown because the user %s', async (_, user_id, type) => {
  expect(await fetchUserProfile(user_id)).toMatchObject({ success: false, type });
});

it('does not treat a refusal as a profile, even if it contains fields of the user', async () => {
  const body = { success: false, user_id: 2, user_surname: 'Ben' };
  await dev('rule', { method: 'GET', path: 'api/profile/user-profile-details/2', body });
  expect(await fetchUserProfile(2)).toEqual({ success: false, type: '' });
});

it('stores the likes and the balance of the signed-in user only', async () => {
  storage.userBalance.set(undefined);
  await signInAs('awa');
  await fetchUserProfile(2);
  const stored = () => ({ likes: storage.userLikes.get(), balance: storage.userBalance.get() });
  expect(stored()).toEqual({ likes: undefined, balance: undefined });
  const own = await fetchUserProfile(AWA);
  expect(own).toMatchObject({ sond_soutiens_count: String(stored().likes), user_wallet_balance: 20_000 });
  expect(stored().balance).toBe(20_000);
});

import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { EngagementPeriodRow, AudienceGenderRow, StatisticsDataset } from '@/core/records/sponsoring';
import { seedOpinion } from '../seeds/opinions';
import { testBackend } from '../testBackend';

test('an author pays once for sponsored views, which are counted and reported', async (t) => {
  const backend = await testBackend(t);
  const [awa, ben, dan] = [await backend.as('awa'), await backend.as('ben'), await backend.as('dan')];
  const { sond_id } = seedOpinion(backend.state(), 'warm-loaf'); // ben's
  const order = { sponsor_opinion_id: sond_id, sponsor_targeted_views: 1000, sponsor_targeted_countries: ['Ghana'] };
  const balance = async () => (await ben.get('api/get-user')).body.user.user_wallet_balance;
  const before = await balance();
  assert.equal((await awa.post('api/sponsoring', order)).body.success, false);
  assert.equal((await ben.post('api/sponsoring', { ...order, sponsor_targeted_views: 900_000 })).body.success, false);
  assert.equal((await ben.post('api/sponsoring', order)).body.success, true);
  assert.equal((await ben.post('api/sponsoring', order)).body.success, false);
  assert.equal(await balance(), before - 40);

  const first = async (caller: typeof ben) => (await caller.get('api/sponsoring/one')).body.data?.sond_id;
  assert.equal(await first(dan), sond_id);
  assert.notEqual(await first(awa), sond_id); // another country
  for (const viewer of [dan, dan, ben]) await viewer.post(`api/opinions/${sond_id}/view`);
  assert.deepEqual((await ben.get(`api/sponsoring/${sond_id}`)).body, {
    sponsoring_total_views: 2,
    sponsoring_remaining_views: 998,
    sponsoring_remaining_coins: '39.92',
  });
  assert.deepEqual((await ben.get(`api/sponsoring/stats/${sond_id}/byGender`)).body, [
    { gender: 'Male', views_count: 2, total_views: 2 },
  ]);
  assert.equal((await dan.get(`api/sponsoring/${sond_id}`)).status, 403);
});

test('statistics add up', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const { sond_id } = seedOpinion(backend.state(), 'manguier');
  const report = async (path = ''): Promise<StatisticsDataset> =>
    (await awa.get(`api/stats/opinions/${sond_id}${path}`)).body;
  const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);
  const votes = (results: StatisticsDataset) => sum(results.map((result) => result.votes));
  const all = await report();
  assert.equal(votes(all), all[0]?.total_votes);
  assert.ok(Math.abs(sum(all.map((result) => result.pourcentage)) - 100) < 0.5);
  const byGender = await Promise.all(['M', 'F', 'A'].map((code) => report(`/byGender?gender_name=${code}`)));
  assert.equal(sum(byGender.map(votes)), votes(all));

  const engagement = async (periodicity: string): Promise<EngagementPeriodRow[]> =>
    (await awa.get(`api/stats/engagement/byGender?type_engagement=likes&audience_type=all&periodicity=${periodicity}`))
      .body;
  const likes = (rows: EngagementPeriodRow[]) => sum(rows.map((row) => row.likes?.[0].total_likes ?? 0));
  const lengths = [];
  for (const period of ['DAY', 'WEEK', 'MONTH', 'YEAR']) lengths.push((await engagement(period)).length);
  assert.deepEqual(lengths, [24, 7, 30, 12]);
  const before = likes(await engagement('ALL_TIME'));
  const chloe = await backend.as('chloe');
  await chloe.post('api/soutiens', { sout_opinion: sond_id, sout_comment: 0 });
  assert.equal(likes(await engagement('ALL_TIME')), before + 1);

  const { data } = (await awa.get('api/stats/audience/byGender?audience_type=all&periodicity=ALL_TIME')).body;
  assert.equal(sum(data.map((row: AudienceGenderRow) => row.users)), data[0].total_users);
});

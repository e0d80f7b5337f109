import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { OpinionRecord } from '@/core/records/opinions';
import { DAY, MINUTE, SECOND } from '../core/Clock';
import { seedOpinion } from '../seeds/opinions';
import { testBackend } from '../testBackend';

const idsOf = (rows: OpinionRecord[]) => rows.map(({ sond_id }) => sond_id);

test('a second vote or reaction replaces the first, and both count once', async (t) => {
  const backend = await testBackend(t);
  const state = backend.state();
  const [ben, chloe] = [await backend.as('ben'), await backend.as('chloe')];
  const { sond_id } = seedOpinion(state, 'poll-soon');
  const [first, second] = state.options.filter((option) => option.opt_opinion === sond_id).map(({ opt_id }) => opt_id);
  const vote = async (vote_option?: number) =>
    (await chloe.post('api/votes', { vote_option, vote_opinion: sond_id })).body;
  const react = async (sout_type: string) =>
    (await chloe.post('api/soutiens/v2/store', { sout_opinion: sond_id, sout_type, sout_comment: 0 })).body.opinion;

  const before: OpinionRecord = (await chloe.get(`api/opinions/${sond_id}`)).body.data;
  const voted = await vote(first);
  const changed = await vote(second);
  assert.deepEqual([voted.already_voted, changed.already_voted], [false, true]);
  assert.equal(changed.opinion.votes_count, before.votes_count + 1);
  assert.deepEqual(
    changed.opinion.options.map((option: { votes_count: number }) => option.votes_count),
    before.options.map((option, index) => option.votes_count + (index === 1 ? 1 : 0)),
  );
  const seenByBen: OpinionRecord = (await ben.get(`api/opinions/${sond_id}`)).body.data;
  assert.ok(seenByBen.get_user_vote.every(({ vote_user }) => vote_user === ben.id));

  await react('LIKE');
  const sad = await react('SAD');
  assert.deepEqual(
    [sad.soutiens_count, sad.sond_like_count, sad.sond_sad_count, sad.soutiens.length],
    [before.soutiens_count + 1, before.sond_like_count, before.sond_sad_count + 1, 1],
  );
  const own = `api/soutiens/${sad.soutiens[0].sout_id}`;
  assert.equal((await ben.delete(own)).status, 404);
  assert.equal((await chloe.delete(own)).body.opinion.soutiens_count, before.soutiens_count);

  await chloe.post('dev/clock', { ms: 2 * MINUTE });
  assert.equal((await vote(first)).success, false); // closed
  const europeanPoll = seedOpinion(state, 'poll-europe').sond_id;
  const europeanOption = state.options.find((option) => option.opt_opinion === europeanPoll)?.opt_id;
  const awa = await backend.as('awa');
  assert.equal(
    (await awa.post('api/votes', { vote_option: europeanOption, vote_opinion: europeanPoll })).body.success,
    false,
  );
  assert.equal((await awa.post('api/votes', { vote_option: europeanOption, vote_opinion: sond_id })).status, 404);
});

test('counts the opinions published since a given time', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const recent = async () =>
    (await awa.get('api/opinions/v2/public?orderBy=sond_publishing&page=1')).body.opinions.data as OpinionRecord[];
  const [newest] = await recent();
  const time = encodeURIComponent(newest?.sond_created_at.slice(0, 19).replace('T', ' ') ?? '');
  const since = async (feed: string) => (await awa.get(`api/opinions/${feed}/${time}`)).body;
  assert.deepEqual(await since('lastpublic'), { last_opinions: 0, users: [], opinions: [] });

  // The seed data publishes another opinion every 36 seconds, eight in all.
  await awa.post('dev/clock', { ms: 40 * SECOND });
  const answer = await since('lastpublic');
  assert.deepEqual([answer.last_opinions, idsOf(answer.opinions)], [1, idsOf((await recent()).slice(0, 1))]);
  await awa.post('dev/clock', { ms: 5 * MINUTE });
  assert.equal((await since('lastpublic')).last_opinions, 8);
  assert.ok((await since('lastwelcome')).last_opinions < 8); // awa doesn't follow all authors
  assert.equal((await awa.get('api/opinions/lastpublic/yesterday')).status, 422);

  const queued = (await awa.get('api/opinions/queued?page=1')).body.data.data;
  const [planned] = idsOf(queued);
  const ben = await backend.as('ben');
  assert.equal((await ben.get(`api/opinions/${planned}`)).status, 404);
  await awa.post('dev/clock', { ms: 2 * DAY });
  assert.equal((await recent())[0]?.sond_id, planned);
  assert.equal((await awa.get('api/opinions/queued?page=1')).body.data.data.length, 0);
});

test('feeds leave out muted opinions, and page 2 starts with the last row of page 1', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const feed = async (page: number) => (await awa.get(`api/opinions/v2/public?page=${page}`)).body.opinions;
  const [first, second] = [await feed(1), await feed(2)];
  assert.equal(first.data.length, 6);
  assert.equal(second.data[0].sond_id, first.data[5].sond_id);

  const { sond_id, sond_user } = first.data[1] as OpinionRecord;
  await awa.post(`api/opinions/${sond_id}/bookmark`);
  await awa.post(`api/opinions/${sond_id}/mute`);
  assert.ok(!idsOf((await feed(1)).data).includes(sond_id));
  const [marked] = (await awa.get('api/opinions/bookmarks?page=1')).body.data.data;
  assert.deepEqual([marked.sond_id, marked.user_sond_muted, marked.bookmark_count], [sond_id, 1, 1]);
  await awa.post(`api/opinions/${sond_id}/unMute`);
  assert.ok(idsOf((await feed(1)).data).includes(sond_id));

  backend.state().blocks.add(sond_user, awa.id);
  assert.equal((await awa.get(`api/opinions/${sond_id}`)).status, 404);
});

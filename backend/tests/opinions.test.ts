import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { OpinionRecord } from '@/core/records/opinions';
import { DAY, MINUTE, SECOND } from '../core/Clock';
import { seedOpinion } from '../seeds/opinions';
import type { State } from '../state';
import { type Caller, testBackend } from '../testBackend';

const idsOf = (rows: OpinionRecord[]) => rows.map(({ sond_id }) => sond_id);
const optionIds = (state: State, poll: number) =>
  state.options.filter(({ opt_opinion }) => opt_opinion === poll).map(({ opt_id }) => opt_id);

const loadOpinion = async (user: Caller, sond_id: number): Promise<OpinionRecord> =>
  (await user.get(`api/opinions/${sond_id}`)).body.data;
const vote = (user: Caller, vote_opinion: number, vote_option?: number) =>
  user.post('api/votes', { vote_opinion, vote_option });

test('a second vote replaces the first, and only the voter sees it', async (t) => {
  const backend = await testBackend(t);
  const [ben, chloe] = [await backend.as('ben'), await backend.as('chloe')];
  const { sond_id } = seedOpinion(backend.state(), 'poll-soon');
  const [firstOption, secondOption] = optionIds(backend.state(), sond_id);

  const before = await loadOpinion(chloe, sond_id);
  const { already_voted } = (await vote(chloe, sond_id, firstOption)).body;
  const changed = (await vote(chloe, sond_id, secondOption)).body;
  assert.deepEqual([already_voted, changed.already_voted], [false, true]);
  assert.equal(changed.opinion.votes_count, before.votes_count + 1);
  assert.deepEqual(
    changed.opinion.options.map((option: { votes_count: number }) => option.votes_count),
    before.options.map(({ opt_id, votes_count }) => (opt_id === secondOption ? votes_count + 1 : votes_count)),
  );
  const seenByBen = await loadOpinion(ben, sond_id);
  assert.ok(seenByBen.get_user_vote.every(({ vote_user }) => vote_user === ben.id));
});

test('refuses votes in a closed poll, from another continent, and for an option of another poll', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa'); // lives in Ivory Coast
  const closingPoll = seedOpinion(backend.state(), 'poll-soon').sond_id;
  const europeanPoll = seedOpinion(backend.state(), 'poll-europe').sond_id;
  const [closingOption] = optionIds(backend.state(), closingPoll);
  const [europeanOption] = optionIds(backend.state(), europeanPoll);

  assert.equal((await vote(awa, europeanPoll, europeanOption)).body.success, false);
  assert.equal((await vote(awa, closingPoll, europeanOption)).status, 404);
  assert.equal((await vote(awa, closingPoll, closingOption)).body.success, true);
  await awa.post('dev/clock', { ms: 2 * MINUTE }); // the poll closes
  assert.equal((await vote(awa, closingPoll, closingOption)).body.success, false);
});

test('a second reaction replaces the first, and only its author can remove it', async (t) => {
  const backend = await testBackend(t);
  const [ben, chloe] = [await backend.as('ben'), await backend.as('chloe')];
  const { sond_id } = seedOpinion(backend.state(), 'poll-soon');
  const react = async (sout_type: string) =>
    (await chloe.post('api/soutiens/v2/store', { sout_opinion: sond_id, sout_type, sout_comment: 0 })).body.opinion;

  const before = await loadOpinion(chloe, sond_id);
  await react('LIKE');
  const sad = await react('SAD');
  assert.deepEqual(
    [sad.soutiens_count, sad.sond_like_count, sad.sond_sad_count, sad.soutiens.length],
    [before.soutiens_count + 1, before.sond_like_count, before.sond_sad_count + 1, 1],
  );
  const reaction = `api/soutiens/${sad.soutiens[0].sout_id}`;
  assert.equal((await ben.delete(reaction)).status, 404);
  assert.equal((await chloe.delete(reaction)).body.opinion.soutiens_count, before.soutiens_count);
});

const loadRecent = async (user: Caller): Promise<OpinionRecord[]> =>
  (await user.get('api/opinions/v2/public?orderBy=sond_publishing&page=1')).body.opinions.data;

test('counts the opinions published since a given time', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const [newest] = await loadRecent(awa);
  const newestTime = newest!.sond_created_at.slice(0, '2026-05-01T12:30:00'.length).replace('T', ' ');
  const sinceNewest = async (feed: 'lastpublic' | 'lastwelcome') =>
    (await awa.get(`api/opinions/${feed}/${encodeURIComponent(newestTime)}`)).body;
  assert.deepEqual(await sinceNewest('lastpublic'), { last_opinions: 0, users: [], opinions: [] });

  // The seed data publishes another opinion every 36 seconds, eight in all.
  await awa.post('dev/clock', { ms: 40 * SECOND });
  const { last_opinions, opinions } = await sinceNewest('lastpublic');
  const [published] = await loadRecent(awa);
  assert.deepEqual([last_opinions, idsOf(opinions)], [1, [published?.sond_id]]);
  await awa.post('dev/clock', { ms: 5 * MINUTE });
  assert.equal((await sinceNewest('lastpublic')).last_opinions, 8);
  assert.ok((await sinceNewest('lastwelcome')).last_opinions < 8); // awa doesn't follow all authors
  assert.equal((await awa.get('api/opinions/lastpublic/yesterday')).status, 422);
});

test('only the author sees a scheduled opinion before its date', async (t) => {
  const backend = await testBackend(t);
  const [awa, ben] = [await backend.as('awa'), await backend.as('ben')];
  const loadScheduled = async () => idsOf((await awa.get('api/opinions/queued?page=1')).body.data.data);
  const [scheduled] = await loadScheduled();
  assert.equal((await ben.get(`api/opinions/${scheduled}`)).status, 404);

  await awa.post('dev/clock', { ms: 2 * DAY });
  assert.equal((await loadRecent(ben))[0]?.sond_id, scheduled);
  assert.deepEqual(await loadScheduled(), []);
});

const loadFeed = async (user: Caller, page: number): Promise<OpinionRecord[]> =>
  (await user.get(`api/opinions/v2/public?page=${page}`)).body.opinions.data;

test('page 2 of a feed starts with the last row of page 1, as if an opinion was published in between', async (t) => {
  const awa = await (await testBackend(t)).as('awa');
  const [firstPage, secondPage] = [idsOf(await loadFeed(awa, 1)), idsOf(await loadFeed(awa, 2))];
  assert.equal(firstPage.length, 6);
  assert.equal(secondPage[0], firstPage.at(-1));
});

test('feeds leave out muted opinions, which stay in the bookmarks', async (t) => {
  const awa = await (await testBackend(t)).as('awa');
  const [sond_id] = idsOf(await loadFeed(awa, 1));
  const isInFeed = async () => idsOf(await loadFeed(awa, 1)).includes(sond_id!);

  await awa.post(`api/opinions/${sond_id}/bookmark`);
  await awa.post(`api/opinions/${sond_id}/mute`);
  assert.equal(await isInFeed(), false);
  const [bookmarked] = (await awa.get('api/opinions/bookmarks?page=1')).body.data.data;
  assert.deepEqual([bookmarked.sond_id, !!bookmarked.user_sond_muted, bookmarked.bookmark_count], [sond_id, true, 1]);
  await awa.post(`api/opinions/${sond_id}/unMute`);
  assert.equal(await isInFeed(), true);
});

test('a blocked user does not see the opinions of the author', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const opinion = (await loadFeed(awa, 1)).find(({ sond_user }) => sond_user !== awa.id)!;
  backend.state().blocks.add(opinion.sond_user, awa.id);
  assert.equal((await awa.get(`api/opinions/${opinion.sond_id}`)).status, 404);
});

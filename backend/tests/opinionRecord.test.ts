import assert from 'node:assert/strict';
import { test } from 'node:test';
import { addOpinion } from '../core/addOpinion';
import { HOUR, MINUTE } from '../core/Clock';
import { testBackend } from '../testBackend';
import { opinionRecord } from '../views/opinions';
import { userOf } from '../views/people';
import { canSee, isInFeeds } from '../views/visibility';

test('the record of an opinion depends on its viewer', async (t) => {
  const state = (await testBackend(t)).state();
  const { clock } = state;
  const publish = (sond_user: number, fields: object = {}) =>
    addOpinion(state, { sond_user, sond_created_at: clock.ago(HOUR), ...fields });
  const view = (username: string) => ({
    state,
    viewer: state.users.find((user) => user.user_username === username) ?? userOf(state, 0),
  });
  const [awa, ben, chloe] = [view('awa'), view('ben'), view('chloe')];
  const id = (username: string) => view(username).viewer.user_id;

  const forAll = publish(id('awa'));
  const forBuddies = publish(id('awa'), { sond_diffusion: 1 });
  const scheduled = publish(id('awa'), { sond_created_at: clock.in(MINUTE) });
  const byMuted = publish(id('kim'));
  assert.deepEqual(
    [forAll, forBuddies, scheduled].map((opinion) => [ben, chloe].map((viewer) => canSee(viewer, opinion))),
    [
      [true, true],
      [true, false],
      [false, false],
    ],
  );
  assert.deepEqual([canSee(view('jon'), forAll), canSee(awa, byMuted), isInFeeds(awa, byMuted)], [false, true, false]);
  clock.advance(MINUTE);
  assert.equal(isInFeeds(ben, scheduled), true);

  const share = publish(id('ben'), { shared_opinion: forBuddies.sond_id });
  const option = state.options.insert({
    opt_opinion: share.sond_id,
    opt_comment: null,
    opt_libelle: 'Oui',
    media: null,
  });
  const now = clock.now();
  state.votes.insert({
    vote_opinion: share.sond_id,
    vote_option: option.opt_id,
    vote_user: id('ben'),
    vote_country: 1,
    vote_comment: null,
    vote_created: now,
    vote_updated: now,
  });
  const shown = [ben, chloe].map((viewer) => opinionRecord(viewer, share));
  assert.deepEqual(
    shown.map((opinion) => [
      opinion.options[0]?.votes_count,
      opinion.get_user_vote.length,
      opinion.shared_opinion_data?.sond_id,
    ]),
    [
      [1, 1, forBuddies.sond_id],
      [1, 0, undefined],
    ],
  );
});

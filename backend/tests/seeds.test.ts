import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { OpinionRecord } from '@/core/records/opinions';
import { seedUser } from '../seeds/people';
import { testBackend } from '../testBackend';
import { threadOf } from '../views/chat';
import { homeFeed, recentFeed } from '../views/feeds';
import { opinionRecord } from '../views/opinions';
import { userOf } from '../views/people';

/** The number of pictures and videos in the card. */
const tilesOf = ({ sond_picture, attachments }: OpinionRecord) =>
  (sond_picture ? 1 : 0) + attachments.filter(({ attach_type }) => ['image', 'video'].includes(attach_type)).length;
const has = ({ attachments }: OpinionRecord, kind: string) =>
  attachments.some((attachment) => attachment.attach_type === kind);

/** The backgrounds that the app offers for an opinion. */
const colours = ['#0F056B', '#D60707', '#800080', '#087DE5', '#07B53C', '#800000', '#D6636F', '#FF5733', '#FFA500'];

const kinds: Record<string, (opinion: OpinionRecord) => unknown> = {
  'voice note': (opinion) => opinion.sond_audio && opinion.sond_filename === 'voice note',
  document: (opinion) => has(opinion, 'document'),
  edited: (opinion) => opinion.sond_edited_at,
  'cover change': (opinion) => opinion.sond_activity === 'UPDATE_COVER_PICTURE',
  'poll of six with a video': (opinion) =>
    opinion.options.length === 6 && opinion.options.some((choice) => choice.opt_thumbnail),
  're-share of a poll': (opinion) => opinion.shared_opinion_data?.options.length,
  're-share with pictures': (opinion) => opinion.shared_opinion_data && has(opinion, 'image'),
  're-share with audio': (opinion) => opinion.shared_opinion_data && has(opinion, 'audio'),
  'GIF comment': (opinion) => opinion.last_comment?.attachment?.endsWith('.gif'),
};

test('the recent opinions contain every kind of card', async (t) => {
  const state = (await testBackend(t)).state();
  const view = { state, viewer: seedUser(state, 'awa') };
  const feed = recentFeed(view).map((opinion) => opinionRecord(view, opinion));
  const missing = [
    ...Object.entries(kinds).flatMap(([name, isOne]) => (feed.some(isOne) ? [] : name)),
    ...[1, 2, 3, 4, 5, 6, 7].filter((tiles) => !feed.some((opinion) => tilesOf(opinion) === tiles)),
    ...colours.filter((colour) => !feed.some((opinion) => opinion.sond_background === colour)),
  ];
  assert.deepEqual(missing, []);
});

test('dev/fill always adds the same rows to three lists, and keeps their first rows', async (t) => {
  const backend = await testBackend(t);
  async function fillAnew() {
    await (await backend.as('awa')).post('dev/reset');
    const awa = await backend.as('awa');
    const read = () => {
      const state = backend.state();
      const home = homeFeed({ state, viewer: userOf(state, awa.id) });
      const ben = seedUser(state, 'ben').user_id;
      const messages = threadOf(state, awa.id, ben);
      return {
        home,
        ofOthers: home.filter((opinion) => opinion.sond_user !== ben && opinion.media).length,
        ofBen: home.filter((opinion) => opinion.sond_user === ben).length,
        messages: messages.length,
        first: [home[0]?.sond_id, messages[0]?.chat_messages_id],
      };
    };
    const before = read();
    await awa.post('dev/fill');
    const after = read();
    assert.deepEqual(
      [after.ofOthers - before.ofOthers, after.ofBen - before.ofBen, after.messages - before.messages],
      [300, 500, 2000],
    );
    assert.deepEqual(after.first, before.first);
    return after.home
      .map((opinion) => [opinion.sond_id, opinion.sond_user, opinion.sond_caption, opinion.media?.url])
      .sort();
  }
  assert.deepEqual(await fillAnew(), await fillAnew());
});

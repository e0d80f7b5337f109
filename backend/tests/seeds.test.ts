import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { OpinionRecord } from '@/core/records/opinions';
import { testBackend } from '../testBackend';
import { threadOf } from '../views/chat';
import { homeFeed, recentFeed } from '../views/feeds';
import { opinionRecord } from '../views/opinions';
import { userOf } from '../views/people';

const tilesOf = ({ sond_picture, attachments }: OpinionRecord) =>
  (sond_picture ? 1 : 0) + attachments.filter(({ attach_type }) => ['image', 'video'].includes(attach_type)).length;
const has = ({ attachments }: OpinionRecord, kind: string) => attachments.some((one) => one.attach_type === kind);

const colours = ['#0F056B', '#D60707', '#800080', '#087DE5', '#07B53C', '#800000', '#D6636F', '#FF5733', '#FFA500'];

const kinds: Record<string, (opinion: OpinionRecord) => unknown> = {
  'voice note': (one) => one.sond_audio && one.sond_filename === 'voice note',
  document: (one) => has(one, 'document'),
  edited: (one) => one.sond_edited_at,
  'cover change': (one) => one.sond_activity === 'UPDATE_COVER_PICTURE',
  'poll of six with a video': (one) => one.options.length === 6 && one.options.some((choice) => choice.opt_thumbnail),
  're-share of a poll': (one) => one.shared_opinion_data?.options.length,
  're-share with pictures': (one) => one.shared_opinion_data && has(one, 'image'),
  're-share with audio': (one) => one.shared_opinion_data && has(one, 'audio'),
  'GIF comment': (one) => one.last_comment?.attachment?.endsWith('.gif'),
};

test('the recent opinions contain every kind of card', async (t) => {
  const state = (await testBackend(t)).state();
  const view = { state, viewer: userOf(state, 1) };
  const feed = recentFeed(view).map((one) => opinionRecord(view, one));
  const missing = [
    ...Object.entries(kinds).flatMap(([name, isOne]) => (feed.some(isOne) ? [] : name)),
    ...[1, 2, 3, 4, 5, 6, 7].filter((tiles) => !feed.some((one) => tilesOf(one) === tiles)),
    ...colours.filter((colour) => !feed.some((one) => one.sond_background === colour)),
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
      const messages = threadOf(state, awa.id, 2);
      return {
        home,
        ofOthers: home.filter((one) => one.sond_user !== 2 && one.media).length,
        ofBen: home.filter((one) => one.sond_user === 2).length,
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
    return after.home.map((one) => [one.sond_id, one.sond_user, one.sond_caption, one.media?.url]).sort();
  }
  assert.deepEqual(await fillAnew(), await fillAnew());
});

import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { columnsOf, soundsOf, visualMedia } from './media';

const attached = (...types: string[]) =>
  types.map((attach_type, index) => ({ attach_type, attach_url: `http://files/${index}` }) as Attachment);

test("pictures and videos become tiles. A sound gets a player, unless its address is a path on the author's phone", () => {
  const opinion = { sond_type: 'image', sond_picture: 'http://files/main', sond_audio: '/tmp/a.m4a' } as OpinionRecord;
  const attachments = attached('document', 'audio', 'video');
  expect(visualMedia(opinion, attachments).map((item) => item.sond_picture)).toEqual([
    'http://files/main',
    'http://files/2',
  ]);
  expect(soundsOf(opinion, attachments).map(({ uri }) => uri)).toEqual(['http://files/1']);
});

test('a new cover without a type is shown as a picture', () => {
  expect(visualMedia({ sond_activity: 'UPDATE_COVER_PICTURE', sond_picture: 'http://files/0' }, [])).toHaveLength(1);
});

test.each([
  [2, [1, 1]],
  [3, [1, 2]],
  [5, [2, 3]],
  [7, [3, 4]],
  [8, []],
])('%i tiles are arranged in columns of %j', (count, lengths) => {
  const items = visualMedia({}, attached(...Array<string>(count).fill('image')));
  expect(columnsOf(items).map((column) => column.length)).toEqual(lengths);
});

import type { CommentRecord } from '@/core/records/opinions';
import { commentRows, withReplies } from './api';
import { attachmentKind, useTrim as trim } from './content'; // `useTrim` isn't a React hook

test.each([
  ['a/b.mp4', null, 'video'],
  ['a/b.webm', null, 'video'],
  ['a/b.m4a', null, 'audio'],
  ['a/b.JPG', null, 'image'],
  ['a/b.mp4', 'audio', 'audio'],
  ['a/b', null, null],
  [null, 'image', null],
])('the file %s of type %s is shown as %s', (attachment, attachement_type, kind) => {
  expect(attachmentKind({ attachment, attachement_type } as CommentRecord)).toBe(kind);
});

test.each([
  ['Awa Konaté', 'Awa Konaté'],
  ['Awa Konatés', 'Awa Kon...'],
  ['Awa Ko🌻 Diallo', 'Awa Ko...'],
])('shortens %s to ten characters: %s', (name, short) => {
  expect(trim(name, 10)).toBe(short);
});

test.each([
  { subcomments: [{ com_id: 3 }, null, { com_id: 5 }], ids: [2, 5, 3] },
  { subcomments: { 1: { com_id: 3 } }, ids: [2] }, // invalid: not a list
  { subcomments: null, ids: [2] },
])('lists a comment, then its valid replies, the newest first: $subcomments', ({ subcomments, ids }) => {
  const comment = { com_id: 2, subcomments } as unknown as CommentRecord;
  expect(withReplies(comment).map(({ com_id }) => com_id)).toEqual(ids);
});

test('leaves out the comments of blocked people, except those that others have answered, but no page', () => {
  const comment = (com_id: number, com_user: number, subcomments: object[] = []) => ({ com_id, com_user, subcomments });
  const pages = [
    [comment(1, 9, [comment(2, 9)])],
    [comment(3, 5, [comment(4, 9), comment(5, 6)]), comment(6, 9, [comment(7, 5)])],
  ].map((data) => ({ data }));
  const rows = commentRows({ pages, pageParams: [1, 2] } as never, (user_id) => user_id === 9);
  expect(rows.pages.map(({ data }) => data.map(({ com_id }) => com_id))).toEqual([[], [3, 5, 6, 7]]);
});

test('shows a reply below its comment, although the comment is also on the next page, where it was loaded later', () => {
  const pages = [
    { data: [{ com_id: 9 }, { com_id: 8 }] },
    { data: [{ com_id: 9, subcomments: [{ com_id: 10 }] }, { com_id: 7 }] },
  ];
  const rows = commentRows({ pages, pageParams: [1, 2] } as never, () => false);
  expect(rows.pages.map(({ data }) => data.map(({ com_id }) => com_id))).toEqual([[9, 10, 8], [7]]);
});

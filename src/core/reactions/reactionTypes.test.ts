/*
 * Checks how `mostFrequent` ranks and limits the reaction types, and which entry of `soutiens`
 * `ownReaction` takes as the user's own.
 */
import { mostFrequent, ownReaction, type Reactable } from './reactionTypes';

// Sorting is stable, so LIKE and LOVE with 2 each keep the order of `reactionTypes` behind SAD
// with 5. In the second row '10' is compared as a number and comes first, and SAD with 1 is cut
// off as the fourth.
it.each([
  [
    'in the order of the reaction bar if equally frequent',
    { sond_id: 1, sond_like_count: 2, sond_love_count: 2, sond_sad_count: 5 },
    ['SAD', 'LIKE', 'LOVE'],
  ],
  [
    'at most three, also if a count is a text',
    { com_id: 1, com_like_count: 2, com_love_count: '10', com_haha_count: 2, com_sad_count: 1 },
    ['LOVE', 'LIKE', 'HAHA'],
  ],
  ['only with a positive count', { sond_id: 1, sond_like_count: 0, sond_wow_count: -1, sond_angry_count: null }, []],
])('returns the most frequent reactions: %s', (_, record, types) =>
  expect(mostFrequent(record as Reactable)).toEqual(types),
);

it.each([
  ['an opinion with the user’s reaction', [{ sout_type: 'WOW' }], 'WOW'],
  ['a reaction that the app doesn’t know', [{ sout_type: 'BRAVO' }], undefined],
  ['no reactions', undefined, undefined],
])('finds the user’s own reaction: %s', (_, soutiens, type) =>
  expect(ownReaction({ soutiens } as Reactable)).toBe(type),
);

it("does not mistake another user's reaction to a comment for the user's own", () => {
  expect(ownReaction({ com_id: 1, soutiens: [{ sout_user: 99, sout_type: 'WOW' }] } as Reactable)).toBeUndefined();
});

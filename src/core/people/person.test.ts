import type { StoryAuthor } from '../records/stories';
import { picture_men, picture_women } from '../ui/assets';
import { hasSameBadge, matchColor, matchText } from './match';
import { defaultPicture, fullName, pictureOf } from './person';
import { storyState } from './personStories';
import { personPressAction } from './personPressAction';

it('starts the full name with the given name, and a page has only one name', () => {
  expect(fullName({ user_surname: 'Awa', user_name: 'Koné' })).toBe('Awa Koné');
  expect(fullName({ user_surname: '', user_name: 'Maison Baobab' })).toBe('Maison Baobab');
});

it('finds the picture in the profile or in the record itself', () => {
  expect(pictureOf({ profile: { prof_picture: 'nested' }, prof_picture: 'flat' })).toBe('nested');
  expect(pictureOf({ profile: { prof_picture: null }, prof_picture: 'flat' })).toBe('flat');
  // The server may send an empty array if there is no picture.
  expect(pictureOf({ profile: { prof_picture: [] as never }, prof_picture: 'flat' })).toBe('flat');
  expect(pictureOf({})).toBeNull();
  expect(defaultPicture({ user_civility: 'F' })).toBe(picture_women);
  expect(defaultPicture({ user_civility: 'A' })).toBe(picture_men);
});

const seenStory = { views: [{}] };
const unseenStory = { views: [] };
const storyWithoutViews = {};
it.each([
  ['none', undefined],
  ['none', {}], // the user's own record before the stories have loaded
  ['none', { stories: [] }],
  ['unseen', { stories: [seenStory, unseenStory, seenStory] }],
  ['seen', { stories: [seenStory, storyWithoutViews] }],
])('the story state is "%s" for %j', (state, row) => {
  expect(storyState(row as StoryAuthor | undefined)).toBe(state);
});

it.each([
  ['CreateOpinion', true, { callsOnPress: true }],
  ['OneToOne', true, { callsOnPress: true }],
  ['Agora', false, { callsOnPress: true }],
  ['Share', false, { callsOnPress: true }],
  ['Share', true, { callsOnPress: true, opensBy: 'navigate' }],
  ['Audience', true, { callsOnPress: false, opensBy: 'replace' }],
  ['Profil', true, { callsOnPress: false, opensBy: 'replace' }],
  [undefined, true, { callsOnPress: false, opensBy: 'navigate' }],
])('a press on a person in %s (with a profile: %s)', (source, hasProfile, result) => {
  expect(personPressAction(source, hasProfile)).toEqual(result);
});

it('colours the match percentage by its value, and compares badges', () => {
  const values = [null, 39, 40, 59, 60, 80, 81];
  expect(values.map((user_match_value) => matchColor({ user_match_value }))).toEqual([
    'red',
    'red',
    '#f0ad4e',
    '#f0ad4e',
    '#90EE90',
    '#90EE90',
    '#28a745',
  ]);
  expect([null, 75].map((user_match_value) => matchText({ user_match_value }))).toEqual(['0%', '75%']);
  expect(hasSameBadge('user_badge_goal', { user_badge_goal: 'love' }, { user_badge_goal: 'love' })).toBe(true);
  expect(hasSameBadge('user_badge_goal', {}, { user_badge_goal: 'love' })).toBe(false);
});

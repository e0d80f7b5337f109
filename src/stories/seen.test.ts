import { pagingOptions } from '@/core/api/pages';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { storyState } from '@/core/people/personStories';
import { session } from '@/core/session/session';
import { fetchStories } from './api';
import { authorsWithStories } from './tray/authorsWithStories';
import { markSeen, removeAuthor, removeExpired } from './seen';

const story = (story_id: number) => ({ story_id, views: [] });
const answer = {
  data: {
    data: [
      { user_id: 2, stories: [story(1), story(2)] },
      { user_id: 3, stories: [story(3)] },
      { user_id: 4, stories: [] },
    ],
  },
};

const load = () =>
  queryClient.fetchInfiniteQuery({
    queryKey: storiesListKeys.Stories,
    queryFn: ({ pageParam }) => fetchStories(pageParam),
    ...pagingOptions,
  });
const authorStates = () =>
  authorsWithStories(queryClient.getQueryData(storiesListKeys.Stories)).map((author) => [
    author.user_id,
    storyState(author),
  ]);

beforeEach(() => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  globalThis.fetch = (async () => ({ status: 200, text: async () => JSON.stringify(answer) })) as never;
});

test('stories stay seen although a reloaded list lacks the view, and a muted author leaves the tray', async () => {
  await load();
  expect(authorStates()).toEqual([
    [2, 'unseen'],
    [3, 'unseen'],
  ]);
  const reloading = load();
  markSeen([story(1), story(2)] as never);
  expect(authorStates()[0]).toEqual([2, 'seen']);
  await reloading;
  await load();
  expect(authorStates()[0]).toEqual([2, 'seen']);

  load().catch(() => {}); // rejects, because `removeAuthor` cancels it
  await removeAuthor(3);
  expect(authorStates()).toEqual([[2, 'seen']]);
});

// The server only sends stories of the last day. If one seems older, the phone's clock must be ahead.
test('a story expires after a day, also offline, but not because the clock of the phone is ahead', async () => {
  const now = Date.now();
  const hoursAgo = (hours: number) => new Date(now - hours * 3_600_000).toISOString();
  const [fresh, old, seeminglyExpired] = [1, 20, 30];
  const authors = [fresh, old, seeminglyExpired].map((hours) => ({
    user_id: hours,
    stories: [{ ...story(hours), published_at: hoursAgo(hours) }],
  }));
  globalThis.fetch = (async () => ({
    status: 200,
    text: async () => JSON.stringify({ data: { data: authors } }),
  })) as never;
  await load();
  const people = () => authorStates().map(([user_id]) => user_id);
  expect(people()).toEqual([fresh, old, seeminglyExpired]);
  const clock = jest.spyOn(Date, 'now').mockReturnValue(now + 8 * 3_600_000);
  removeExpired();
  expect(people()).toEqual([fresh, seeminglyExpired]);
  clock.mockRestore();
  expect(people()).toEqual([fresh, seeminglyExpired]);
});

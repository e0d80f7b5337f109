import { fromPageOne } from '@/core/api/pages';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { storyState } from '@/core/people/personStories';
import { session } from '@/core/session/session';
import { fetchStories } from './api';
import { peopleOf } from './tray/peopleOf';
import { markSeen, takeOutAuthor } from './seen';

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
    ...fromPageOne,
  });
const rings = () =>
  peopleOf(queryClient.getQueryData(storiesListKeys.Stories)).map((one) => [one.user_id, storyState(one)]);

beforeEach(() => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  globalThis.fetch = (async () => ({ status: 200, text: async () => JSON.stringify(answer) })) as never;
});

test('a ring stays turned by a list that knows nothing of the view yet; who was muted leaves the list', async () => {
  await load();
  expect(rings()).toEqual([
    [2, 'unseen'],
    [3, 'unseen'],
  ]);
  const reloading = load();
  markSeen([story(1), story(2)] as never);
  expect(rings()[0]).toEqual([2, 'seen']);
  await reloading;
  await load();
  expect(rings()[0]).toEqual([2, 'seen']);

  load().catch(() => {}); // called off
  await takeOutAuthor(3);
  expect(rings()).toEqual([[2, 'seen']]);
});

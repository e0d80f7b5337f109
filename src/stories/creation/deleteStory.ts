import { call } from '@/core/api/call';
import { isGone } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { segment } from '@/core/api/segment';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { Story } from '@/core/records/stories';
import { fetchStory } from '../api';

/** One of one's own. What is gone already counts as deleted. */
export async function deleteStory(story_id: number): Promise<void> {
  const queryKey = storiesListKeys.UserStories;
  await sendIdempotent(
    () => call(`api/story/${segment(story_id)}`, { method: 'DELETE', body: {}, withoutSuccessFlag: true }),
    () => isGone(fetchStory(story_id)),
    { checkOnRefusal: true },
  );
  await queryClient.cancelQueries({ queryKey }); // it would bring the story back
  queryClient.setQueryData<Story[]>(queryKey, (own) => own?.filter((one) => one.story_id !== story_id));
  void queryClient.invalidateQueries({ queryKey });
}

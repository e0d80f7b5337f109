import { isNotThere } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { segment } from '@/core/api/segment';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { Story } from '@/core/records/stories';

/** One of one's own. What is gone already counts as deleted. */
export async function deleteStory(story_id: number): Promise<void> {
  const queryKey = storiesListKeys.UserStories;
  try {
    await call(`api/story/${segment(story_id)}`, { method: 'DELETE', body: {}, bare: true });
  } catch (failure) {
    if (!isNotThere(failure)) {
      void queryClient.invalidateQueries({ queryKey }); // the answer may be all that was lost
      throw failure;
    }
  }
  await queryClient.cancelQueries({ queryKey }); // it would bring the story back
  queryClient.setQueryData<Story[]>(queryKey, (own) => own?.filter((one) => one.story_id !== story_id));
  void queryClient.invalidateQueries({ queryKey });
}

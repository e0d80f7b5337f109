import { call } from '@/core/api/call';
import { isGone } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { segment } from '@/core/api/segment';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { Story } from '@/core/records/stories';
import { announce } from '@/core/ui/announce';
import { inLanguage } from '@/i18n/i18n';
import { fetchStory } from '../api';

/** Deletes one of the user's own stories. If it no longer exists, that is a success too. */
export async function deleteStory(story_id: number): Promise<void> {
  const queryKey = storiesListKeys.UserStories;
  await sendIdempotent(
    () => call(`api/story/${segment(story_id)}`, { method: 'DELETE', body: {}, withoutSuccessFlag: true }),
    () => isGone(fetchStory(story_id)),
    { checkOnRefusal: true },
  );
  await queryClient.cancelQueries({ queryKey }); // a running load would add the story again
  queryClient.setQueryData<Story[]>(queryKey, (own) => own?.filter((story) => story.story_id !== story_id));
  void queryClient.invalidateQueries({ queryKey });
  announce(inLanguage('Statut supprimé', 'Story deleted'));
}

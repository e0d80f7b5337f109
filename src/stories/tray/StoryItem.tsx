import { memo } from 'react';
import { queryClient } from '@/core/cache/queryClient';
import { storiesListKeys } from '@/core/cache/keys';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import { storyState } from '@/core/people/personStories';
import type { StoryAuthor } from '@/core/records/stories';
import { StoryTile } from './StoryTile';
import { authorsWithStories } from './authorsWithStories';

/** A person in the tray. A tap opens their stories, followed by those of the others. */
export const StoryItem = memo(function StoryItem({ item }: { item: StoryAuthor }) {
  const { navigate } = useAppNavigation();
  const open = () =>
    navigate('StoryDetails', {
      story: item,
      storiesList: authorsWithStories(queryClient.getQueryData(storiesListKeys.Stories)),
    });
  return <StoryTile person={item} name={fullName(item)} hasUnseen={storyState(item) === 'unseen'} onPress={open} />;
});

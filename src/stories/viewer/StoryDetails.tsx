import { type RouteProp, useRoute } from '@react-navigation/native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { activeStories, storyState } from '@/core/people/personStories';
import type { RouteParams } from '@/core/navigation/routes';
import { useLeaveScreen } from '@/core/navigation/useLeaveScreen';
import type { StoryAuthor } from '@/core/records/stories';
import { BlackPage } from '@/core/ui/BlackPage';
import { NoStory } from './NoStory';
import { PersonStories } from './PersonStories';

const hasStories = (author: StoryAuthor) => storyState(author) !== 'none';

/** The full-screen story viewer. After the last story of a person, the next person's stories follow. */
export function StoryDetails() {
  const { story: author, storiesList = [] } = useRoute<RouteProp<RouteParams, 'StoryDetails'>>().params;
  const { replaceParams } = useAppNavigation();
  const leave = useLeaveScreen();
  const stories = activeStories(author);

  function goToPerson(by: 1 | -1) {
    const people = storiesList.filter((person) => person.user_id === author.user_id || hasStories(person));
    const index = people.findIndex(({ user_id }) => user_id === author.user_id);
    const next = index < 0 ? undefined : people[index + by];
    if (next) replaceParams({ story: next, storiesList });
    else leave();
  }

  return (
    <BlackPage>
      {stories.length > 0 ? (
        <PersonStories
          key={author.stories.map(({ story_id }) => story_id).join()}
          author={{ ...author, stories }}
          onOutOfRange={goToPerson}
          onClose={leave}
        />
      ) : (
        <NoStory onClose={leave} />
      )}
    </BlackPage>
  );
}

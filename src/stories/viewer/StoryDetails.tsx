import { type RouteProp, useRoute } from '@react-navigation/native';
import { useMove } from '@/core/navigation/move';
import type { RouteParams } from '@/core/navigation/routes';
import { useWayBack } from '@/core/navigation/useWayBack';
import type { StoryAuthor } from '@/core/records/stories';
import { BlackPage } from '@/core/ui/BlackPage';
import { NoStory } from './NoStory';
import { PersonStories } from './PersonStories';

const hasStories = ({ stories }: StoryAuthor) => Array.isArray(stories) && stories.length > 0;

/** One person's stories after another's, over the whole screen. */
export function StoryDetails() {
  const { story: author, storiesList = [] } = useRoute<RouteProp<RouteParams, 'StoryDetails'>>().params;
  const { replaceParams } = useMove();
  const leave = useWayBack();

  function goToPerson(by: 1 | -1) {
    const people = storiesList.filter(hasStories);
    const place = people.findIndex(({ user_id }) => user_id === author.user_id);
    const next = place < 0 ? undefined : people[place + by];
    if (next) replaceParams({ story: next, storiesList });
    else leave();
  }

  return (
    <BlackPage>
      {hasStories(author) ? (
        <PersonStories
          key={author.stories.map(({ story_id }) => story_id).join()}
          author={author}
          onPast={goToPerson}
          onClose={leave}
        />
      ) : (
        <NoStory onClose={leave} />
      )}
    </BlackPage>
  );
}

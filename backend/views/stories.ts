import type { Story, StoryAuthor } from '@/core/records/stories';
import { DAY } from '../core/Clock';
import { newestFirst, oldestFirst } from '../core/order';
import type { View } from '../core/routes';
import type { StoredStory } from '../rows/chatsAgorasStories';
import { areBuddies, buddyIds, isBlockedEitherWay, userRow, userRowWithRelations } from './people';

/** Whether the story is less than a day old. */
export function isCurrent({ state }: View, story: StoredStory): boolean {
  return state.clock.within(story.published_at, DAY);
}

/** Whether the viewer may watch the story. Private ones are for buddies. */
export function mayWatch({ state, viewer }: View, { user_id, story_privacy }: StoredStory): boolean {
  const me = viewer.user_id;
  if (user_id === me) return true;
  if (state.users.get(user_id)?.state !== 'active' || isBlockedEitherWay(state, me, user_id)) return false;
  return story_privacy === 'PUBLIC' || areBuddies(state, me, user_id);
}

export function storyRecord(view: View, story: StoredStory): Story {
  const { state, viewer } = view;
  const { story_id, user_id, media } = story;
  const viewers = state.storyViews.to(story_id).filter(({ from }) => from !== user_id);
  const ownView = state.storyViews.get(viewer.user_id, story_id);
  return {
    story_id,
    user_id,
    caption_text: story.caption_text,
    caption_text_background: story.caption_text_background,
    attach_url: media?.url ?? null,
    attach_type: media && media.kind !== 'document' ? media.kind : null,
    attach_thumbnail: media?.thumbnail ?? null,
    attach_duration: media?.kind === 'video' ? media.duration : null,
    published_at: story.published_at,
    views_count: viewers.length,
    views: ownView ? [{ viewed_at: ownView.at }] : [],
    ...(user_id === viewer.user_id && {
      viewers: viewers.reverse().map(({ from, at }) => ({ ...userRow(view, from), pivot: { viewed_at: at } })),
    }),
  };
}

/** The stories of one user that the viewer may watch, oldest first. */
export function storiesOf(view: View, author: number): StoredStory[] {
  const rows = view.state.stories.filter(
    (story) => story.user_id === author && isCurrent(view, story) && mayWatch(view, story),
  );
  return oldestFirst(rows, (story) => story.published_at);
}

/** The buddies and followed users who have stories: unseen ones first, then the newest. */
export function storyAuthors(view: View): number[] {
  const { state, viewer } = view;
  const me = viewer.user_id;
  const buddiesAndFollowed = new Set([...buddyIds(state, me), ...state.fans.from(me).map(({ to }) => to)]);
  const authors = [...buddiesAndFollowed]
    .filter((author) => !state.mutedStories.has(me, author))
    .map((author) => ({ author, stories: storiesOf(view, author) }))
    .filter(({ stories }) => stories.length > 0);
  const isSeen = ({ stories }: (typeof authors)[number]) =>
    stories.every((story) => state.storyViews.has(me, story.story_id));
  const latest = newestFirst(authors, ({ stories }) => stories.at(-1)?.published_at ?? '');
  return [...latest.filter((row) => !isSeen(row)), ...latest.filter(isSeen)].map(({ author }) => author);
}

export function storyAuthor(view: View, author: number): StoryAuthor {
  return {
    ...userRowWithRelations(view, author),
    stories: storiesOf(view, author).map((story) => storyRecord(view, story)),
  };
}

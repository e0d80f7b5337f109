import type { Answer, PageEnvelope } from './page';
import type { User, UserRow, UserRowWithRelations } from './profile';

export type Story = {
  story_id: number;
  user_id: number;
  /** The text `null` = none. */
  caption_text: string;
  caption_text_background: string;
  /** Null for a text story. */
  attach_url: string | null;
  attach_type: 'image' | 'video' | 'audio' | null;
  attach_thumbnail: string | null;
  /** Seconds, of a video. */
  attach_duration: number | null;
  published_at: string;
  views_count: number;
  /** The viewer's own views: empty = not seen. */
  views: unknown[];
  /** Told of one's own stories alone. */
  viewers?: StoryViewer[] | null;
  /** Only when one story is asked for. */
  user?: UserRowWithRelations;
};

export type StoryViewer = UserRow & { pivot: { viewed_at: string } };

/** The back end sends the relations; the signed-in user's own entry has none. */
export type StoryAuthor = User & { stories: Story[] };

export type OwnStoriesAnswer = { user_stories: Story[] };
export type StoriesAnswer = { data: PageEnvelope<StoryAuthor> };
export type StoryAnswer = Answer<{ data: Story }>;

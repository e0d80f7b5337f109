import type { Answer, PageEnvelope } from './page';
import type { User, UserRow, UserRowWithRelations } from './profile';

export type Story = {
  story_id: number;
  user_id: number;
  /** The string "null" if the story has no text. */
  caption_text: string;
  caption_text_background: string;
  /** Null for a text story. */
  attach_url: string | null;
  attach_type: 'image' | 'video' | 'audio' | null;
  attach_thumbnail: string | null;
  /** In seconds. Only for videos. */
  attach_duration: number | null;
  published_at: string;
  views_count: number;
  /** The viewer's own views. Empty if they haven't seen the story. */
  views: unknown[];
  /** Only on the signed-in user's own stories. */
  viewers?: StoryViewer[] | null;
  /** Only if a single story was requested. */
  user?: UserRowWithRelations;
};

export type StoryViewer = UserRow & { pivot: { viewed_at: string } };

/** Has the author's relations, except for the signed-in user's own entry. */
export type StoryAuthor = User & { stories: Story[] };

export type OwnStoriesAnswer = { user_stories: Story[] };
export type StoriesAnswer = { data: PageEnvelope<StoryAuthor> };
export type StoryAnswer = Answer<{ data: Story }>;

import { logBug } from '@/async/logBug';
import { call } from '@/core/api/call';
import { isId, isUser, requireValid, validRows } from '@/core/api/checks';
import { loadPage, pageResult } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { withExpiry } from '@/core/people/personStories';
import type { ChatMessage, ThreadAnswer } from '@/core/records/chat';
import type { OwnStoriesAnswer, Story, StoryAnswer, StoryAuthor } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { normalizeText } from '@/core/text/normalizeText';
import { withSeen } from './seen';

const isStory = (story: Story) => isId(story.story_id);

const withSeenAndExpiry = (story: Story) => withSeen(withExpiry(story));

/** The user's own stories. */
export const fetchUserStories = async () =>
  validRows((await call<OwnStoriesAnswer>('api/story', { withoutSuccessFlag: true })).user_stories, isStory).map(
    withSeenAndExpiry,
  );

const isAuthor = (author: StoryAuthor) => isUser(author) && Array.isArray(author.stories);

/** A page of the authors in the stories tray. Some of them may have no stories. */
export async function fetchStories(page: number) {
  const result = await loadPage('api/story', 'data', page, { isValid: isAuthor });
  const data = result.data.map((author) => ({
    ...author,
    stories: validRows(author.stories, isStory).map(withSeenAndExpiry),
  }));
  return { ...result, data };
}

const post = (story_id: number, action: 'view' | 'reply' | 'mute', body = {}) =>
  call(`api/story/${segment(story_id)}/${action}`, { method: 'POST', body });

/** Loads one story, with its author. Rejects if the story has expired. */
export async function fetchStory(story_id: number): Promise<StoryAuthor> {
  const { data } = await call<StoryAnswer>(`api/story/${segment(story_id)}`);
  const { user, ...story } = requireValid(data, (answer) => isStory(answer) && isUser(answer.user));
  return { ...user!, stories: [story] };
}

/** Reports that the user has opened a story. Failures are ignored, without a retry. */
export const reportView = (story_id: number) => void post(story_id, 'view').catch(logBug);

/** The author receives the reply as a chat message. */
export const sendReply = (story_id: number, chat_messages_text: string) =>
  post(story_id, 'reply', { chat_messages_text });

/** The `chat_messages_id` of the user's recent replies to this story with this text. */
export async function findReplies({ story_id, user_id }: Story, text: string): Promise<number[]> {
  const me = session.state().user.user_id;
  const { user_blocked, messages } = await call<ThreadAnswer>(`api/one/${segment(user_id)}?paginate&page=1`);
  if (user_blocked) return [];
  const isReply = ({ sender_id, story, chat_messages_text }: ChatMessage) =>
    sender_id === me && story?.story_id === story_id && normalizeText(chat_messages_text) === normalizeText(text);
  return pageResult(messages)
    .data.filter(isReply)
    .map(({ chat_messages_id }) => chat_messages_id);
}

/** Hides all stories of this story's author from the user. */
export const muteStories = (story_id: number) => post(story_id, 'mute');

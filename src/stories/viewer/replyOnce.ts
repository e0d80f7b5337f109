import { withGoneCheck } from '@/core/api/goneCheck';
import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import { newestIdOf } from '@/core/cache/newestCachedId';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { fetchStory, findReplies, sendReply } from '../api';

/** Sends a reply to a story. If the server's answer is lost, the reply is searched for before it is sent again. */
export const replyOnce = (story: Story, text: string) =>
  sendWithoutDuplicate({
    name: `reply ${story.story_id} ${text}`,
    loadBaseline: async () => Math.max(0, ...(await findReplies(story, text))),
    cachedBaseline() {
      const messages = storage.chatMessages(session.state().user.user_id, story.user_id).get() ?? [];
      return newestIdOf(messages, '_id') || undefined;
    },
    send: () => withGoneCheck(sendReply(story.story_id, text), () => fetchStory(story.story_id)),
    find: async (baseline) => (await findReplies(story, text)).some((id) => id > baseline),
  });

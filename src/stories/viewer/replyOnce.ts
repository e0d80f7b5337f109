import { lines } from '@/async/inTurn';
import { once } from '@/core/api/once';
import type { Story } from '@/core/records/stories';
import { findReplies, sendReply } from '../api';

const inTurn = lines();

/** Sends one answer to a story, also where the answer to that is lost. */
export const replyOnce = (story: Story, text: string) =>
  inTurn(`${story.story_id} ${text}`, async () => {
    const before = await findReplies(story, text);
    await once(
      () => sendReply(story.story_id, text),
      async () => (await findReplies(story, text)).some((id) => !before.includes(id)),
    );
  });

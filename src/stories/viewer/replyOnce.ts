import { isUnanswered } from '@/core/api/ApiFailure';
import type { Story } from '@/core/records/stories';
import { perSession } from '@/core/session/perSession';
import { hasReply, sendReply } from '../api';

/** When answers left of which nobody knows whether they arrived. */
const unsure = perSession(() => new Map<string, number>());

/** How far the phone's clock may be ahead of the back end's. */
const CLOCKS_APART_MS = 60_000;

/** Sent again after a lost answer, it leaves only if the back end doesn't have it. */
export async function replyOnce(story: Story, text: string): Promise<void> {
  const waiting = unsure();
  const reply = `${story.story_id} ${text}`;
  const leftAt = waiting.get(reply);
  const hasArrived = leftAt !== undefined && (await hasReply(story, text, leftAt - CLOCKS_APART_MS));
  if (!hasArrived) {
    const now = Date.now();
    await sendReply(story.story_id, text).catch((failure: unknown) => {
      if (isUnanswered(failure)) waiting.set(reply, leftAt ?? now);
      throw failure;
    });
  }
  waiting.delete(reply);
}

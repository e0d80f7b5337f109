import { perSession } from '@/core/session/perSession';

/** Unsent replies, by `story_id`. A failed reply is kept too, even if its story is closed by then. */
export const replyDrafts = perSession(() => new Map<number, string>());

import { perSession } from '@/core/session/perSession';

/** What was written to a story and not sent yet, also when its sending fails after the story has gone. */
export const replyDrafts = perSession(() => new Map<number, string>());

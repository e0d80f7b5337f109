import { retry } from '@/core/api/retry';
import { perSession } from '@/core/session/perSession';
import { appStore } from '@/core/store/appStore';
import { markRead } from '../api';
import { shouldReloadList, readConversation, reloadConversations } from '../conversations';
import { isLive } from './liveChannel';
import type { Thread } from './Thread';

const runs = perSession(() => new Map<string, { isAskedAgain: boolean }>());

/** Work that is asked for while it runs is done once more afterwards, however often it was. It fails silently. */
async function oneAtATime(name: string, work: () => Promise<unknown>) {
  const running = runs();
  const known = running.get(name);
  if (known) return void (known.isAskedAgain = true);
  const run = { isAskedAgain: true };
  running.set(name, run);
  while (run.isAskedAgain && running === runs()) {
    run.isAskedAgain = false;
    await retry(work).catch(() => {});
  }
  running.delete(name);
}

/** The conversation list and the badge of its tab, also where nobody sees the list: nothing else has counted. */
export const refreshUnreadCounts = () => oneAtATime('list', reloadConversations);

/** After a message from either side. The badge has followed it by itself, unless the live channel is away. */
export async function fetchConversations() {
  if (!isLive() || shouldReloadList()) await refreshUnreadCounts();
}

export function changeUnreadTotal(by: number) {
  appStore.setState(({ one_to_one_messages: unread }) => ({ one_to_one_messages: Math.max(0, unread + by) }));
}

/** Tells the back end that the partner's messages were read, if somebody is looking at all of them. */
export const updateMessageStatut = (thread: Thread) =>
  oneAtATime(`read ${thread.partnerId}`, async () => {
    if (thread.watchers === 0 || thread.loading || thread.state.firstPage !== 'loaded') return;
    const known = thread.unread.length;
    const count = await markRead(thread.partnerId);
    changeUnreadTotal(-count);
    readConversation(thread.partnerId);
    const isTold = thread.countRead(Math.max(count, known));
    if (count > 0) void (isTold ? fetchConversations() : refreshUnreadCounts());
  });

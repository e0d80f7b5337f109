import { loadLatestMessages, sendMessage } from '@/chat/api';
import { ApiFailure, isUnanswered } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { changeOpinion } from '@/core/cache/optimistic';
import type { OpinionRecord } from '@/core/records/opinions';
import { perSession } from '@/core/session/perSession';
import { messageLink } from './links';

/** How far a send has come that has not succeeded yet: another try goes on from there, whichever dialog makes it. */
type Send = { isRecorded?: boolean; mayHaveArrived?: boolean; running?: Promise<void> };

const unfinished = perSession(() => new Map<string, Send>());

/** Records the share, then sends the link as a message. */
export function sendToBuddy(opinion: OpinionRecord, buddy: number): Promise<void> {
  const sends = unfinished();
  const key = `${opinion.sond_id} ${buddy}`;
  const send = sends.get(key) ?? {};
  sends.set(key, send);
  send.running ??= finish(send, opinion, buddy)
    .then(() => void sends.delete(key))
    .finally(() => delete send.running);
  return send.running;
}

async function finish(send: Send, opinion: OpinionRecord, buddy: number) {
  if (!send.isRecorded) await recordShare(opinion, buddy);
  send.isRecorded = true;

  const link = messageLink(opinion);
  if (send.mayHaveArrived) {
    const messages = await loadLatestMessages(buddy);
    if (messages.some((message) => message.receiver_id === buddy && message.chat_messages_text === link)) return;
  }
  try {
    await sendMessage(buddy, link);
  } catch (failure) {
    send.mayHaveArrived = isUnanswered(failure);
    throw failure;
  }
}

/** At the end of a session the road tells no failure: nothing may follow then either. */
async function recordShare(opinion: OpinionRecord, share_user: number) {
  let answer: unknown;
  let failure: unknown = new ApiFailure('aborted', 'Aborted');
  await changeOpinion(opinion, {
    send: async ({ sond_id }) => {
      answer = await call('api/shares', { method: 'POST', body: { share_user, share_opinion: sond_id } });
      return answer;
    },
    onFailure: (reason) => (failure = reason),
  });
  if (!answer) throw failure;
}

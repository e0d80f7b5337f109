import { dedupeInFlight } from '@/async/dedupeInFlight';
import { sendMessage } from '@/chat/api';
import { sendMessageOnce } from '@/chat/messages/sendMessageOnce';
import { call } from '@/core/api/call';
import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import { patchOpinion } from '@/core/cache/patchers';
import type { OpinionAnswer, OpinionRecord } from '@/core/records/opinions';
import { perSession } from '@/core/session/perSession';
import { messageLink } from './links';

/** Shares whose message has not left yet: another try goes on from there, whichever dialog makes it. */
const recorded = perSession(() => new Set<string>());

const send = dedupeInFlight(async (share: string, opinion: OpinionRecord, buddy: number) => {
  const shares = recorded();
  const link = messageLink(opinion);
  if (!shares.has(share)) await recordShare(opinion, buddy);
  shares.add(share);
  await sendMessageOnce(
    buddy,
    link,
    () => sendMessage(buddy, link),
    ({ chat_messages_text }) => chat_messages_text === link,
  );
  shares.delete(share);
});

/** Records the share, then sends the link as a message. */
export const sendToBuddy = (opinion: OpinionRecord, buddy: number) =>
  send(`${opinion.sond_id} ${buddy}`, opinion, buddy);

/**
 * To several buddies side by side: where an answer is lost, another's share may pass for this one. Then the count lacks
 * one, and the message leaves all the same.
 */
async function recordShare({ sond_id, shares_count: known, shares: earlier }: OpinionRecord, share_user: number) {
  const { shares = earlier, shares_count } = await sendWithoutDuplicate({
    name: `share ${sond_id} ${share_user}`,
    loadBaseline: async () => (await fetchOpinionDetail(sond_id)).shares_count, // others may have shared it meanwhile
    cachedBaseline: () => known,
    async send() {
      const body = { share_user, share_opinion: sond_id };
      return (await call<OpinionAnswer>('api/shares', { method: 'POST', body })).opinion;
    },
    async find(mark) {
      const now = await fetchOpinionDetail(sond_id);
      return Number(now.shares_count) > mark && now;
    },
  });
  patchOpinion({ sond_id, shares, shares_count });
}

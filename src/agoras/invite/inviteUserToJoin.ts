import { isRefused, isUnanswered, outcomeUnknown } from '@/core/api/ApiFailure';
import { withShortTimeout } from '@/core/api/polling';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { AgoraRecord } from '@/core/records/agoras';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { fetchAgora, invite } from '../api';
import { isMember } from '../membershipState';

/** Invitations without an answer. Nobody but an administrator may see whether they are there: the next try tells. */
const unheard = perSession(() => new Set<string>());

/** "pending": that user has been invited, or has asked, before. Rejects when it has failed, or isn't known. */
export async function inviteUserToJoin(
  { ago_id, ago_title }: Pick<AgoraRecord, 'ago_id' | 'ago_title'>,
  user_id: number,
): Promise<'sent' | 'pending'> {
  const invitation = `${ago_id} ${user_id}`;
  try {
    await invite(ago_id, user_id);
  } catch (failure) {
    if (isUnanswered(failure)) {
      unheard().add(invitation);
      throw outcomeUnknown();
    }
    // The same is said to who has been thrown out meanwhile.
    const mayInvite = () => withShortTimeout(fetchAgora(ago_id)).then((agora) => isMember(agora.membership_status));
    if (!isRefused(failure) || !(await mayInvite().catch(() => true))) throw failure;
    if (!unheard().has(invitation)) return 'pending';
  }
  unheard().delete(invitation);
  // In French for everybody.
  void sendPushToUser(user_id, () => ({
    title: `${fullName(session.state().user)} vous a invité:`,
    body: `Rejoignez l'agora ${ago_title}.`,
  }));
  return 'sent';
}

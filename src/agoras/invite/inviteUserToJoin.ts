import { isRefused } from '@/core/api/ApiFailure';
import { briefly } from '@/core/api/once';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { AgoraRecord } from '@/core/records/agoras';
import { session } from '@/core/session/session';
import { fetchAgora, invite } from '../api';
import { isMember } from '../membershipState';

/**
 * "pending": that user has been invited, or has asked, before. Rejects when it has failed, also where only the answer
 * was lost: nobody but an administrator may see the invitations, and a second one tells.
 */
export async function inviteUserToJoin(
  { ago_id, ago_title }: Pick<AgoraRecord, 'ago_id' | 'ago_title'>,
  user_id: number,
): Promise<'sent' | 'pending'> {
  try {
    await invite(ago_id, user_id);
  } catch (failure) {
    // The same is said to who has been thrown out meanwhile.
    const mayInvite = () => briefly(fetchAgora(ago_id)).then((agora) => isMember(agora.membership_status));
    if (isRefused(failure) && (await mayInvite().catch(() => true))) return 'pending';
    throw failure;
  }
  // In French for everybody.
  void sendPushToUser(user_id, () => ({
    title: `${fullName(session.state().user)} vous a invité:`,
    body: `Rejoignez l'agora ${ago_title}.`,
  }));
  return 'sent';
}

import { isRefused } from '@/core/api/ApiFailure';
import { isThereAfter, once } from '@/core/api/formerOnce';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { AgoraRecord } from '@/core/records/agoras';
import { session } from '@/core/session/session';
import { invite } from '../api';

/** "pending": that user has been invited, or has asked, before. Rejects when it has failed. */
export async function inviteUserToJoin(
  { ago_id, ago_title }: Pick<AgoraRecord, 'ago_id' | 'ago_title'>,
  user_id: number,
): Promise<'sent' | 'pending'> {
  try {
    const request = () => invite(ago_id, user_id);
    // Nobody but an administrator may see the invitations.
    await once(request, () => isThereAfter(request()));
  } catch (failure) {
    // Where the agora or the person is gone, it is a failure.
    if (isRefused(failure)) return 'pending';
    throw failure;
  }
  // In French for everybody.
  void sendPushToUser(user_id, () => ({
    title: `${fullName(session.state().user)} vous a invité:`,
    body: `Rejoignez l'agora ${ago_title}.`,
  }));
  return 'sent';
}

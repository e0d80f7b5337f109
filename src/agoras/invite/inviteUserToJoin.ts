import { isRefused, isUnanswered, outcomeUnknown } from '@/core/api/ApiFailure';
import { withShortTimeout } from '@/core/api/polling';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { AgoraRecord } from '@/core/records/agoras';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { fetchAgora, invite } from '../api';
import { isMember } from '../membershipState';

/**
 * Invitations whose answer was lost. Only administrators can load them, so the next attempt shows whether they arrived.
 */
const unconfirmed = perSession(() => new Set<string>());

/** `pending`: the user was invited before, or has asked to join. Rejects if it failed or if the outcome is unknown. */
export async function inviteUserToJoin(
  { ago_id, ago_title }: Pick<AgoraRecord, 'ago_id' | 'ago_title'>,
  user_id: number,
): Promise<'sent' | 'pending'> {
  const invitation = `${ago_id} ${user_id}`;
  try {
    await invite(ago_id, user_id);
  } catch (failure) {
    if (isUnanswered(failure)) {
      unconfirmed().add(invitation);
      throw outcomeUnknown();
    }
    if (!isRefused(failure)) throw failure;
    // The server also refuses if the inviting user was removed from the agora meanwhile.
    const wasRemoved = await withShortTimeout(fetchAgora(ago_id)).then(
      (agora) => !isMember(agora.membership_status),
      () => false,
    );
    if (wasRemoved) throw failure;
    if (!unconfirmed().has(invitation)) return 'pending';
  }
  unconfirmed().delete(invitation);
  // Always in French.
  void sendPushToUser(user_id, () => ({
    title: `${fullName(session.state().user)} vous a invité:`,
    body: `Rejoignez l'agora ${ago_title}.`,
  }));
  return 'sent';
}

import { ApiFailure } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { withShortTimeout } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { findInPages } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { UserRow } from '@/core/records/profile';
import { announceAnswer } from '@/core/ui/announce';
import { fetchPendingUsers, loadMembers } from './api';
import { isAdministrator } from './membershipState';

type Person = Pick<UserRow, 'user_id' | 'user_name'>;

/** Finds a user in a list. Searches by name, since the list may be long. */
const findIn =
  (load: typeof loadMembers) =>
  (ago_id: number, { user_id, user_name }: Person) =>
    findInPages(
      (page) => load(ago_id, user_name ?? '', page),
      (row) => row.user_id === user_id,
    );

const findMember = findIn(loadMembers);

/** Finds a person who has asked to join. */
const findPending = findIn(fetchPendingUsers);

/** `agm_role`: 2 = administrator, 0 = member. */
export const giveRole = (ago_id: number, user: Person, agm_role: 0 | 2) =>
  sendIdempotent(
    () =>
      call(`api/agoras/${segment(ago_id)}/give_privilege`, {
        method: 'POST',
        body: { agm_agora: ago_id, agm_user: user.user_id, agm_role },
      }),
    async () => {
      const member = await findMember(ago_id, user);
      return !!member && isAdministrator(member.pivot) === (agm_role === 2);
    },
  );

/** Removes a member or a pending request. */
export const removeUser = (ago_id: number, user: Person) =>
  sendIdempotent(
    () => call('api/agoras/members/remove', { method: 'POST', body: { agm_agora: ago_id, agm_user: user.user_id } }),
    async () => !(await findPending(ago_id, user)) && !(await findMember(ago_id, user)),
  );

export async function approveRequest(ago_id: number, user: Person) {
  await sendIdempotent(
    () =>
      call('api/agoras/moderate-request', {
        method: 'POST',
        body: { agm_status: 1, agm_user: user.user_id, agm_agora: ago_id },
      }),
    async () => !!(await findMember(ago_id, user)),
  );
  announceAnswer(true);
}

/**
 * Sends a push to a user whose request was approved. After an approval on the agora's own screens, the push names the
 * agora and opens it. After one in the list of notifications, it does neither: there `agora` is missing.
 */
export function pushApproved(user_id: number, agora?: { ago_id: number; ago_title: string }) {
  const name = agora ? ` ${agora.ago_title}` : '';
  void sendPushToUser(user_id, (inLanguage) => ({
    title: inLanguage(
      'Demande de participation approuvée',
      agora ? 'Participate request approved' : 'Request for participation approved', // each screen has its own title
    ),
    body: inLanguage(
      `Vous pouvez désormais participez à l'agora${name} pour partager vos opinions et intéragir avec celles des autres.`,
      `You can now participate in the agora${name} to share your opinions and interact with those of others.`,
    ),
    path: agora && `/agora/${agora.ago_id}`,
  }));
}

/**
 * Refuses a request. The same call removes members, so this first checks that the request wasn't approved meanwhile.
 */
export async function refuseRequest(ago_id: number, user: Person) {
  // If the check fails, the request is most likely still pending.
  const isPending = await withShortTimeout(findPending(ago_id, user)).catch(() => true);
  if (!isPending) throw new ApiFailure('refused', 'No such request');
  await removeUser(ago_id, user);
  announceAnswer(false);
}

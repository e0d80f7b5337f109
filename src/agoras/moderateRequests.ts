import { ApiFailure } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { withShortTimeout } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { findInPages } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { UserRow } from '@/core/records/profile';
import { fetchPendingUsers, loadMembers } from './api';
import { isAdministrator } from './membershipState';

type Somebody = Pick<UserRow, 'user_id' | 'user_name'>;

/** Looks through those of the same name: a list may be long. */
const findIn =
  (load: typeof loadMembers) =>
  (ago_id: number, { user_id, user_name }: Somebody) =>
    findInPages(
      (page) => load(ago_id, user_name ?? '', page),
      (row) => row.user_id === user_id,
    );

const findMember = findIn(loadMembers);

/** Somebody who has asked to join. */
const findWaiting = findIn(fetchPendingUsers);

/** 2 makes an administrator, 0 a plain member. */
export const giveRole = (ago_id: number, user: Somebody, agm_role: 0 | 2) =>
  sendIdempotent(
    () =>
      call(`api/agoras/${segment(ago_id)}/give_privilege`, {
        method: 'POST',
        body: { agm_agora: ago_id, agm_user: user.user_id, agm_role },
      }),
    async () => {
      const now = await findMember(ago_id, user);
      return !!now && isAdministrator(now.pivot) === (agm_role === 2);
    },
  );

/** Takes somebody out of an agora, a pending request included. */
export const removeUser = (ago_id: number, user: Somebody) =>
  sendIdempotent(
    () => call('api/agoras/members/remove', { method: 'POST', body: { agm_agora: ago_id, agm_user: user.user_id } }),
    async () => !(await findWaiting(ago_id, user)) && !(await findMember(ago_id, user)),
  );

/** Lets somebody in who has asked to join. */
export const approveRequest = (ago_id: number, user: Somebody) =>
  sendIdempotent(
    () =>
      call('api/agoras/moderate-request', {
        method: 'POST',
        body: { agm_status: 1, agm_user: user.user_id, agm_agora: ago_id },
      }),
    async () => !!(await findMember(ago_id, user)),
  );

/** Whoever has been let in learns it. With its title, the push names the agora and leads to it. */
export function pushApproved(user_id: number, agora?: { ago_id: number; ago_title: string }) {
  const name = agora ? ` ${agora.ago_title}` : '';
  void sendPushToUser(user_id, (inLanguage) => ({
    title: inLanguage(
      'Demande de participation approuvée',
      agora ? 'Participate request approved' : 'Request for participation approved',
    ),
    body: inLanguage(
      `Vous pouvez désormais participez à l'agora${name} pour partager vos opinions et intéragir avec celles des autres.`,
      `You can now participate in the agora${name} to share your opinions and interact with those of others.`,
    ),
    path: agora && `/agora/${agora.ago_id}`,
  }));
}

/** Turns down a request. The same call would throw out somebody who has been let in meanwhile, so it looks first. */
export async function refuseRequest(ago_id: number, user: Somebody) {
  const isWaiting = await withShortTimeout(findWaiting(ago_id, user)).catch(() => true);
  if (!isWaiting) throw new ApiFailure('refused', 'No such request');
  await removeUser(ago_id, user);
}

import { ApiFailure, call } from '@/core/api/call';
import { loadPage } from '@/core/api/pages';
import type { AgoraMember } from '@/core/records/agoras';

/** Lets somebody in who has asked to join. */
export const approveRequest = (ago_id: number, user_id: number) =>
  call('api/agoras/moderate-request', {
    method: 'POST',
    body: { agm_status: 1, agm_user: user_id, agm_agora: ago_id },
  });

/** Takes somebody out of an agora, a pending request included. */
export const removeUser = (ago_id: number, user_id: number) =>
  call('api/agoras/members/remove', { method: 'POST', body: { agm_agora: ago_id, agm_user: user_id } });

async function isWaiting(ago_id: number, user_id: number, page = 1): Promise<boolean> {
  const { data, nextPage } = await loadPage<AgoraMember>(
    `api/agoras/pending_users/${ago_id}?paginate`,
    'members',
    page,
  );
  if (data.some((row) => row.user_id === user_id)) return true;
  return nextPage !== null && nextPage > page && isWaiting(ago_id, user_id, nextPage);
}

/** Turns down a request. The same call would throw out somebody who has been let in meanwhile, so it looks first. */
export async function refuseRequest(ago_id: number, user_id: number) {
  if (!(await isWaiting(ago_id, user_id))) throw new ApiFailure('refused', 'No such request');
  await removeUser(ago_id, user_id);
}

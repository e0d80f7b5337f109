import { ApiFailure, call } from '@/core/api/call';
import { segment } from '@/core/api/segment';
import type { AgoraMember } from '@/core/records/agoras';
import { fetchPendingUsers, loadMembers } from './api';

/** Lets somebody in who has asked to join. */
export const approveRequest = (ago_id: number, user_id: number) =>
  call('api/agoras/moderate-request', {
    method: 'POST',
    body: { agm_status: 1, agm_user: user_id, agm_agora: ago_id },
  });

/** Takes somebody out of an agora, a pending request included. */
export const removeUser = (ago_id: number, user_id: number) =>
  call('api/agoras/members/remove', { method: 'POST', body: { agm_agora: ago_id, agm_user: user_id } });

/** 2 makes an administrator, 0 a plain member. */
export const giveRole = (ago_id: number, user_id: number, agm_role: 0 | 2) =>
  call(`api/agoras/${segment(ago_id)}/give_privilege`, {
    method: 'POST',
    body: { agm_agora: ago_id, agm_user: user_id, agm_role },
  });

async function findAmong(
  load: typeof loadMembers,
  ago_id: number,
  user_id: number,
  search = '',
  page = 1,
): Promise<AgoraMember | undefined> {
  const { data, nextPage } = await load(ago_id, search, page);
  const found = data.find((row) => row.user_id === user_id);
  if (found || nextPage === null || nextPage <= page) return found;
  return findAmong(load, ago_id, user_id, search, nextPage);
}

export const isWaiting = async (ago_id: number, user_id: number) =>
  !!(await findAmong(fetchPendingUsers, ago_id, user_id));

/** The name keeps the search short. */
export const findMember = (ago_id: number, { user_id, user_name }: { user_id: number; user_name: string }) =>
  findAmong(loadMembers, ago_id, user_id, user_name);

/** Turns down a request. The same call would throw out somebody who has been let in meanwhile, so it looks first. */
export async function refuseRequest(ago_id: number, user_id: number) {
  if (!(await isWaiting(ago_id, user_id))) throw new ApiFailure('refused', 'No such request');
  await removeUser(ago_id, user_id);
}

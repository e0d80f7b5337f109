import { call } from '@/core/api/call';

/** Lets somebody in who has asked to join. */
export const approveRequest = (ago_id: number, user_id: number) =>
  call('api/agoras/moderate-request', {
    method: 'POST',
    body: { agm_status: 1, agm_user: user_id, agm_agora: ago_id },
  });

/** Takes somebody out of an agora, a pending request included. */
export const removeUser = (ago_id: number, user_id: number) =>
  call('api/agoras/members/remove', { method: 'POST', body: { agm_agora: ago_id, agm_user: user_id } });

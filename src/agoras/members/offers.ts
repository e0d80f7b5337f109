import type { AgoraMembership } from '@/core/records/agoras';

export type MemberOffer = 'approve' | 'remove' | 'leave' | 'removeUserAdmin' | 'addUserAdmin';

/** What the viewer can do about somebody in an agora. */
export function offersFor(
  { agm_user, agm_status, agm_role }: AgoraMembership,
  me: number,
  isAdministrator: boolean,
): MemberOffer[] {
  if (isAdministrator && agm_status === 0) return ['approve', 'remove'];
  if (agm_user === me) return ['leave'];
  if (!isAdministrator) return [];
  if (agm_role === 2) return ['removeUserAdmin', 'remove'];
  return agm_role === 0 || agm_role === 1 ? ['addUserAdmin', 'remove'] : [];
}

import type { AgoraMembership } from '@/core/records/agoras';

export type MemberAction = 'approve' | 'remove' | 'leave' | 'removeUserAdmin' | 'addUserAdmin';

/** The buttons that the user `me` gets for a member or a request. */
export function memberActionsFor(
  { agm_user, agm_status, agm_role }: AgoraMembership,
  me: number,
  isAdministrator: boolean,
): MemberAction[] {
  if (isAdministrator && agm_status === 0) return ['approve', 'remove'];
  if (agm_user === me) return ['leave'];
  if (!isAdministrator) return [];
  if (agm_role === 2) return ['removeUserAdmin', 'remove'];
  return agm_role === 0 || agm_role === 1 ? ['addUserAdmin', 'remove'] : [];
}

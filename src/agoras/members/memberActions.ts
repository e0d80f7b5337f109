import type { AgoraMembership } from '@/core/records/agoras';

export type MemberAction =
  | 'approve'
  | 'remove'
  | 'leave'
  | 'addUserAdmin' // gives the administrator role
  | 'removeUserAdmin'; // withdraws it

/** The buttons that the user `me` gets for a member or a request. */
export function memberActionsFor(
  { agm_user, agm_status, agm_role }: AgoraMembership,
  me: number,
  isAdministrator: boolean,
): MemberAction[] {
  const isPending = agm_status === 0;
  if (isAdministrator && isPending) return ['approve', 'remove'];
  if (agm_user === me) return ['leave'];
  if (!isAdministrator) return [];
  switch (agm_role) {
    case 2: // an administrator
      return ['removeUserAdmin', 'remove'];
    case 0:
    case 1: // both are plain members
      return ['addUserAdmin', 'remove'];
    default: // a role that this version of the app doesn't know
      return [];
  }
}

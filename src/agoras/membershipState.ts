import type { AgoraMembership } from '@/core/records/agoras';

type Membership = AgoraMembership | null | undefined;

export const isMember = (membership: Membership) => membership?.agm_status === 1;

export const isAdministrator = (membership: Membership) => isMember(membership) && membership?.agm_role === 2;

/** The user has asked to join, and an administrator has to approve. False for an invited user. */
export const hasAsked = (membership: Membership) => membership?.agm_status === 0 && membership.agm_type === 0;

import type { AgoraMembership, AgoraRecord } from '@/core/records/agoras';
import type { View } from '../core/routes';
import type { StoredAgora, StoredMembership } from '../rows/talk';

/** The record of lists; the detail and the suggestions add their fields. */
export function agoraRecord({ state }: View, agora: StoredAgora): AgoraRecord {
  const { ago_id, ago_title, ago_private, ago_picture } = agora;
  return {
    ago_id,
    ago_title,
    ago_private,
    ago_picture,
    current_opinions_count: state.opinions.count(
      (one) =>
        one.sond_group === ago_id &&
        state.clock.isPast(one.sond_created_at) &&
        !state.clock.isPast(one.sond_finished_at),
    ),
    users_count: membershipsOf({ state }, ago_id, 1).length,
  };
}

/** Memberships by status: 1 members, 0 requests and invitations; earliest first. */
export function membershipsOf({ state }: Pick<View, 'state'>, agora: number, status: 0 | 1): StoredMembership[] {
  return state.memberships
    .filter((one) => one.agm_agora === agora && one.agm_status === status)
    .filter((one) => state.users.get(one.agm_user)?.state === 'active');
}

export function membership({ agm_agora, agm_user, agm_role, agm_status, agm_type }: StoredMembership): AgoraMembership {
  return { agm_agora, agm_user, agm_role, agm_status, agm_type };
}

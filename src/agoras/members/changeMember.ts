import { notifyManager } from '@tanstack/react-query';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { agoraKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { type Rewrite, rewriteRecords } from '@/core/cache/rewriteRecords';
import { setOptimisticChanges, useOptimisticChanges } from '@/core/cache/optimisticRecords';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { AgoraMember, AgoraMembership } from '@/core/records/agoras';
import { fetchAgora, leaveAgora } from '../api';
import { isMember } from '../membershipState';
import { approveRequest, giveRole, refuseRequest, removeUser, pushApproved } from '../moderateRequests';
import { invalidateAgora } from '../queries';

const keyOf = ({ agm_agora, agm_user }: AgoraMembership) => `member ${agm_agora} ${agm_user}`;

/** A member as the lists show it. While a change runs, no other can begin. */
export function useMember(member: AgoraMember) {
  const change = useOptimisticChanges(keyOf(member.pivot))?.[0];
  return { shown: change ? (change(member) as AgoraMember | null) : member, isChanging: !!change };
}

/** Shows a change at once; a failure takes it back and rejects. */
async function changeMember({ user_id, pivot }: AgoraMember, guess: Rewrite, send: () => Promise<unknown>) {
  const key = keyOf(pivot);
  setOptimisticChanges(key, [guess]);
  try {
    await send();
    for (const query of queryClient.getQueryCache().findAll({ queryKey: agoraKeys.people(pivot.agm_agora) })) {
      rewriteRecords(query, (row) => row.user_id === user_id && 'pivot' in row, guess);
    }
  } finally {
    notifyManager.schedule(() => setOptimisticChanges(key, [])); // as its lists hear of the answer
    invalidateAgora(pivot.agm_agora);
  }
}

const gone = () => null;

const changeRole = (member: AgoraMember, agm_role: 0 | 2) =>
  changeMember(
    member,
    (row) => ({ ...row, pivot: { ...member.pivot, agm_role } }),
    () => giveRole(member.pivot.agm_agora, member, agm_role),
  );

export async function approve(member: AgoraMember, ago_title: string) {
  const { agm_agora, agm_user } = member.pivot;
  await changeMember(member, gone, () => approveRequest(agm_agora, member));
  pushApproved(agm_user, { ago_id: agm_agora, ago_title });
}

/** Turns down who has asked, or takes out a member: whichever the row has shown. */
export const remove = (member: AgoraMember) =>
  changeMember(member, gone, () =>
    (isMember(member.pivot) ? removeUser : refuseRequest)(member.pivot.agm_agora, member),
  );

export async function addUserAdmin(member: AgoraMember, ago_title: string) {
  const { agm_agora, agm_user } = member.pivot;
  await changeRole(member, 2);
  void sendPushToUser(agm_user, (inLanguage) => ({
    title: inLanguage("Le rôle d'administrateur vous a été accordé", 'You have been granted the administrator role'),
    body: inLanguage(
      `Vous êtes maintenant un administrateur de l'Agora ${ago_title}.`,
      `You are now an administrator of Agora ${ago_title}.`,
    ),
    path: `/agora/${agm_agora}`,
  }));
}

export const removeUserAdmin = (member: AgoraMember) => changeRole(member, 0);

/** The row of the viewer stays until the back end has agreed. */
export function quitAgora(member: AgoraMember) {
  const { agm_agora } = member.pivot;
  const send = () =>
    sendIdempotent(
      () => leaveAgora(agm_agora),
      async () => !isMember((await fetchAgora(agm_agora)).membership_status),
      { checkOnRefusal: true }, // an administrator may have been faster
    );
  return changeMember(member, (row) => row, send);
}

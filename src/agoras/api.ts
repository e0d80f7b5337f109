import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { call, type CallOptions } from '@/core/api/call';
import { isId, isOpinion, isUser, requireValid, validRows } from '@/core/api/checks';
import { goneFailure } from '@/core/api/goneCheck';
import { loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import type {
  AgoraCreatedAnswer,
  AgoraDetailAnswer,
  AgoraJoinAnswer,
  AgoraMember,
  AgoraMembership,
  AgoraRecord,
  AgorasToKnowAnswer,
} from '@/core/records/agoras';
import type { OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';

/** `membership_status`: the user's own. `joinAnAgora` and `deleteJoin` change it optimistically. */
export type SuggestedAgora = AgoraRecord & { membership_status: AgoraMembership | null };

export type AgoraDetail = SuggestedAgora & { votes: number };

const isAgora = ({ ago_id }: AgoraRecord) => isId(ago_id);

const post = <Answer>(path: string, body: object, options?: CallOptions) =>
  call<Answer>(`api/agoras/${path}`, { method: 'POST', body, ...options });

/** If the agora was deleted, `isNotFound` recognises the failure. */
export async function fetchAgora(ago_id: number, signal?: AbortSignal): Promise<AgoraDetail> {
  const answer = await call<AgoraDetailAnswer>(`api/agoras/${segment(ago_id)}`, { signal }).catch(
    (failure: unknown) => {
      throw isGoneOrForbidden(failure) ? goneFailure() : failure;
    },
  );
  const agora = requireValid(answer.agora, (record) => record.ago_id === ago_id);
  return { ...agora, membership_status: answer.membership_status ?? null, votes: Number(answer.votes) || 0 };
}

export type AgoraFields = { ago_title: string; ago_presentation: string; ago_private: boolean };

export async function createAgora(fields: AgoraFields) {
  const { agora } = await call<AgoraCreatedAnswer>('api/agoras', { method: 'POST', body: fields });
  return requireValid(agora, ({ ago_id }) => isId(ago_id));
}

export const editAgora = (ago_id: number, fields: AgoraFields) =>
  call(`api/agoras/${segment(ago_id)}`, { method: 'PUT', body: fields });

export const deleteAgora = (ago_id: number) => call(`api/agoras/${segment(ago_id)}`, { method: 'DELETE' });

export const getAgoraOpinions = (ago_id: number, page: number, signal?: AbortSignal) =>
  loadPage<OpinionRecord>(`api/agoras/v2/opinions/${segment(ago_id)}`, 'opinions', page, {
    signal,
    isValid: isOpinion,
  });

/** The user's membership, derived from the member lists of a suggestion. */
function membershipOf({ ago_id, users, pending_users }: AgoraRecord): AgoraMembership | null {
  const { user_id } = session.state().user;
  const isIn = (people: AgoraRecord['users']) => !!people?.some((row) => row?.user_id === user_id);
  if (!isIn(users) && !isIn(pending_users)) return null;
  return { agm_agora: ago_id, agm_user: user_id, agm_role: 0, agm_status: isIn(users) ? 1 : 0, agm_type: 0 };
}

/** Suggested agoras. The list also contains agoras that the user has joined or muted. */
export async function agoraYouMayKnow(signal?: AbortSignal) {
  const { agoras, muted_agoras } = await call<AgorasToKnowAnswer>('api/agoras/agora-to-know', { signal });
  return {
    agoras: validRows(agoras, isAgora).map((agora): SuggestedAgora => ({
      ...agora,
      users: validRows(agora.users ?? [], isUser),
      pending_users: validRows(agora.pending_users ?? [], isUser),
      membership_status: membershipOf(agora),
    })),
    muted_agoras: validRows(muted_agoras ?? []),
  };
}

export const muteAgora = (ago_id: number) => post('agora-to-know/mute', { ago_id }, { withoutSuccessFlag: true });

export const join = (ago_id: number) => post<AgoraJoinAnswer>('join', { agm_agora: ago_id });

export const withdrawJoin = (ago_id: number) =>
  post('members/delete-join', { agm_agora: ago_id }, { withoutSuccessFlag: true });

/** Refused for the last administrator. */
export const leaveAgora = (ago_id: number) => post('members/leave-agora', { agm_agora: ago_id });

/** Refused if the user was invited before, or has asked to join. */
export const invite = (ago_id: number, user_id: number) => post('invite', { agm_agora: ago_id, agm_user: user_id });

export const isMemberRow = (row: AgoraMember) => isUser(row) && !!row.pivot;

const peopleLoader =
  (list: 'users' | 'pending_users') => (ago_id: number, search: string, page: number, signal?: AbortSignal) =>
    loadPage<AgoraMember>(
      `api/agoras/${list}/${segment(ago_id)}?paginate${search && `&search=${encodeURIComponent(search)}`}`,
      'members',
      page,
      { signal, isValid: isMemberRow },
    );

export const loadMembers = peopleLoader('users');

/** Users who have asked to join. Only administrators get them. */
export const fetchPendingUsers = peopleLoader('pending_users');

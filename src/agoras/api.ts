import { call, type CallOptions } from '@/core/api/call';
import { requireValid, isId, isOpinion, isUser, validRows } from '@/core/api/checks';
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

/** Refused where there is no such agora. */
export async function fetchAgora(ago_id: number, signal?: AbortSignal): Promise<AgoraDetail> {
  const answer = await call<AgoraDetailAnswer>(`api/agoras/${segment(ago_id)}`, { signal });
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

function membershipAmong({ ago_id, users, pending_users }: AgoraRecord): AgoraMembership | null {
  const { user_id } = session.state().user;
  const isAmong = (people: AgoraRecord['users']) => !!people?.some((row) => row?.user_id === user_id);
  if (!isAmong(users) && !isAmong(pending_users)) return null;
  return { agm_agora: ago_id, agm_user: user_id, agm_role: 0, agm_status: isAmong(users) ? 1 : 0, agm_type: 0 };
}

/** The viewer's own and the muted ones are among them. */
export async function agoraYouMayKnow(signal?: AbortSignal) {
  const { agoras, muted_agoras } = await call<AgorasToKnowAnswer>('api/agoras/agora-to-know', { signal });
  return {
    agoras: validRows(agoras, isAgora).map((agora): SuggestedAgora => ({
      ...agora,
      users: validRows(agora.users ?? [], isUser),
      pending_users: validRows(agora.pending_users ?? [], isUser),
      membership_status: membershipAmong(agora),
    })),
    muted_agoras: validRows(muted_agoras ?? []),
  };
}

export const muteAgora = (ago_id: number) => post('agora-to-know/mute', { ago_id }, { withoutSuccessFlag: true });

export const join = (ago_id: number) => post<AgoraJoinAnswer>('join', { agm_agora: ago_id });

export const withdrawJoin = (ago_id: number) =>
  post('members/delete-join', { agm_agora: ago_id }, { withoutSuccessFlag: true });

/** Refused to the last administrator. */
export const leaveAgora = (ago_id: number) => post('members/leave-agora', { agm_agora: ago_id });

/** Refused where that user has been invited, or has asked, already. */
export const invite = (ago_id: number, user_id: number) => post('invite', { agm_agora: ago_id, agm_user: user_id });

export const isMemberRow = (row: AgoraMember) => isUser(row) && !!row.pivot;

const people =
  (list: 'users' | 'pending_users') => (ago_id: number, search: string, page: number, signal?: AbortSignal) =>
    loadPage<AgoraMember>(
      `api/agoras/${list}/${segment(ago_id)}?paginate${search && `&search=${encodeURIComponent(search)}`}`,
      'members',
      page,
      { signal, isValid: isMemberRow },
    );

export const loadMembers = people('users');

/** Those who have asked to join; told to administrators only. */
export const fetchPendingUsers = people('pending_users');

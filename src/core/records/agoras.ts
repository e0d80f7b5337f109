import type { Answer, Flag, PageEnvelope } from './page';
import type { User, UserRow } from './profile';

export type AgoraRecord = {
  ago_id: number;
  ago_title: string;
  ago_private: Flag;
  /** Null or empty if the agora has no picture. */
  ago_picture: string | null;
  /** Opinions on which users can still vote. */
  current_opinions_count: number;
  users_count: number;
  /** This and the next three fields are only in the answer for a single agora (`AgoraDetailAnswer`). */
  ago_presentation?: string;
  ago_creator?: number;
  pending_users_count?: number;
  opinions_count?: number;
  /** Only in suggestions: at most 10 members, and the users who asked to join. */
  users?: UserRow[];
  pending_users?: UserRow[];
};

export type AgoraMembership = {
  agm_agora: number;
  agm_user: number;
  /** 2: administrator, 0 and 1: member */
  agm_role: 0 | 1 | 2;
  /** 1: member, 0: pending */
  agm_status: 0 | 1;
  /** 0: the user asked to join, 1: the user was invited */
  agm_type: 0 | 1;
};

export type AgoraMember = User & { pivot: AgoraMembership };

/** The agoras of which the user is a member, those they asked to join, and those to which they are invited. */
export type AgorasAnswer = Answer<{ agoras: AgoraRecord[]; requests: AgoraRecord[]; invitations: AgoraRecord[] }>;

export type AgoraCreatedAnswer = Answer<{ agora: Pick<AgoraRecord, 'ago_id' | 'ago_title'> }>;

/** `votes`: the number of votes in the agora's polls. */
export type AgoraDetailAnswer = Answer<{
  agora: AgoraRecord;
  membership_status: AgoraMembership | null;
  votes: number;
}>;

export type AgorasToKnowAnswer = Answer<{ agoras: AgoraRecord[]; muted_agoras: { muted_agora_id: number }[] }>;

/** `moderator`: the user_id of an administrator. */
export type AgoraJoinAnswer = Answer<{ info: AgoraMembership; moderator: number }>;

/** `requests` also includes invitations. It is missing if only the members were requested. */
export type AgoraMembersAnswer = Answer<{ members: PageEnvelope<AgoraMember>; requests?: PageEnvelope<AgoraMember> }>;

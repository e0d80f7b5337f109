import type { Answer, Flag, PageEnvelope } from './page';
import type { User, UserRow } from './profile';

export type AgoraRecord = {
  ago_id: number;
  ago_title: string;
  ago_private: Flag;
  /** Null or empty = none. */
  ago_picture: string | null;
  /** Opinions still open. */
  current_opinions_count: number;
  users_count: number;
  /** The next four only in the detail. */
  ago_presentation?: string;
  ago_creator?: number;
  pending_users_count?: number;
  opinions_count?: number;
  /** The next two only among the suggestions: members (at most 10), and who asked. */
  users?: UserRow[];
  pending_users?: UserRow[];
};

export type AgoraMembership = {
  agm_agora: number;
  agm_user: number;
  /** 2 administrator; 0 and 1 plain members */
  agm_role: 0 | 1 | 2;
  /** 1 member, 0 pending */
  agm_status: 0 | 1;
  /** How it began: 0 asked, 1 invited */
  agm_type: 0 | 1;
};

export type AgoraMember = User & { pivot: AgoraMembership };

/** Those one is a member of, has asked to join, is invited to. */
export type AgorasAnswer = Answer<{ agoras: AgoraRecord[]; requests: AgoraRecord[]; invitations: AgoraRecord[] }>;

export type AgoraCreatedAnswer = Answer<{ agora: Pick<AgoraRecord, 'ago_id' | 'ago_title'> }>;

/** `votes` counts the votes in its polls. */
export type AgoraDetailAnswer = Answer<{
  agora: AgoraRecord;
  membership_status: AgoraMembership | null;
  votes: number;
}>;

export type AgorasToKnowAnswer = Answer<{ agoras: AgoraRecord[]; muted_agoras: { muted_agora_id: number }[] }>;

/** `moderator` is the user_id of an administrator. */
export type AgoraJoinAnswer = Answer<{ info: AgoraMembership; moderator: number }>;

/** `agora` is the membership that ended; agm_status 1 = was a member. */

/** `requests` only where both lists are asked for at once; it holds invitations too. */
export type AgoraMembersAnswer = Answer<{ members: PageEnvelope<AgoraMember>; requests?: PageEnvelope<AgoraMember> }>;

import type { Answer } from './page';
import type { BuddyPivot, FlatUserRow, ProfilePicture, UserProfile, UserRow, UserRowWithRelations } from './profile';

export type { BuddyPivot };

export type FanPivot = { fan_created: string };

/** Rows of the pages buddies; fans and fan-of; requests. Blocked and muted people are plain flat rows. */
export type BuddyRow = FlatUserRow & { pivot: BuddyPivot };
export type FanRow = FlatUserRow & { pivot: FanPivot };
export type RequestRow = UserRow & { pivot: BuddyPivot };

/** Everybody around one user, oldest first. */
export type AudienceLists = {
  user_id: number;
  /** Each buddy stands in one of the next two. */
  friends_invited: RequestRow[];
  friends_accepted: RequestRow[];
  /** Fans. */
  followers: UserRow[];
  /** Fan of. */
  followings: UserRow[];
  invite_received: RequestRow[];
  invite_sent: RequestRow[];
  blocked: UserRow[];
};

/** The list holds one entry. */
export type AudienceAnswer = Answer<{ audience: AudienceLists[] }>;

export type RelationInfo = { is_friend: boolean; is_fan: boolean };

/** `notification` is true when the call made a fan, false when it ended that. */
export type FanTreatmentAnswer = Answer<{ notification: boolean }>;

export type BuddySuggestion = UserRowWithRelations & {
  profile: ProfilePicture & Pick<UserProfile, 'prof_cover' | 'prof_description'>;
};

export type BuddyToKnow = {
  /** Empty in the first and the last entry of the list: they are spacers. */
  buddy: BuddySuggestion | Record<string, never>;
  common_friends: { profile: ProfilePicture }[];
  common_friends_count: number;
};

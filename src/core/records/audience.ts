import type { Answer } from './page';
import type { BuddyPivot, FlatUserRow, ProfilePicture, UserProfile, UserRow, UserRowWithRelations } from './profile';

export type { BuddyPivot };

export type FanPivot = { fan_created: string };

// The rows of the lists. Blocked and muted users have the type `FlatUserRow`.
export type BuddyRow = FlatUserRow & { pivot: BuddyPivot };
export type FanRow = FlatUserRow & { pivot: FanPivot };
export type RequestRow = UserRow & { pivot: BuddyPivot };

/** All relations of one user, the oldest first. */
export type AudienceLists = {
  user_id: number;
  /** The buddies who have accepted this user's request. */
  friends_invited: RequestRow[];
  /** The other buddies: this user has accepted their request. */
  friends_accepted: RequestRow[];
  /** The user's fans. */
  followers: UserRow[];
  /** The people of whom the user is a fan. */
  followings: UserRow[];
  invite_received: RequestRow[];
  invite_sent: RequestRow[];
  blocked: UserRow[];
};

/** `audience` has one entry. */
export type AudienceAnswer = Answer<{ audience: AudienceLists[] }>;

export type RelationInfo = { is_friend: boolean; is_fan: boolean };

/** `notification`: true if the user is a fan now, false if they no longer are. */
export type FanTreatmentAnswer = Answer<{ notification: boolean }>;

export type BuddySuggestion = UserRowWithRelations & {
  profile: ProfilePicture & Pick<UserProfile, 'prof_cover' | 'prof_description'>;
};

export type BuddyToKnow = {
  /** The first and the last entry of the list are spacers: their `buddy` is an empty object. */
  buddy: BuddySuggestion | Record<string, never>;
  common_friends: { profile: ProfilePicture }[];
  common_friends_count: number;
};

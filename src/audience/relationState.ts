import type { AudienceLists, RelationInfo, RequestRow } from '@/core/records/audience';
import type { InviteRelation, ProfileDetails, UserRelations } from '@/core/records/profile';

/** `requestSent`: the viewer has sent a buddy request. `requestReceived`: the other user has sent one. */
export type BuddyState = 'none' | 'requestSent' | 'requestReceived' | 'buddies';

/** Any user record that contains all relations. */
export type UserWithRelations = { user_id: number } & UserRelations;

/** The answer of `user-relation-info`, which lacks buddy requests. It is enough for the fan button. */
export type UserWithSomeRelations = Omit<UserWithRelations, 'invite_sent' | 'invite_received'> &
  Partial<UserWithRelations>;

export const RELATIONS = [
  'followers',
  'friends_invited',
  'friends_accepted',
  'invite_sent',
  'invite_received',
] as const;

export const isFan = ({ followers }: Pick<UserRelations, 'followers'>) => followers.length > 0;

export const isBuddy = (user: UserWithSomeRelations) =>
  user.friends_invited.length > 0 || user.friends_accepted.length > 0;

/**
 * The record belongs to the other user, and so do its fields: `invite_sent` is a request that the other user has sent
 * to the viewer.
 */
export function buddyState(user: UserWithRelations): BuddyState {
  if (isBuddy(user)) return 'buddies';
  if (user.invite_sent.length > 0) return 'requestReceived';
  return user.invite_received.length > 0 ? 'requestSent' : 'none';
}

const hasRequests = <User extends UserWithSomeRelations>(user: User): user is User & UserWithRelations =>
  !!user.invite_sent && !!user.invite_received;

/** Returns the changed record, or the same object if nothing changes. */
export const withFan = <User extends UserWithSomeRelations>(user: User, isFanNow: boolean, me: number): User =>
  isFan(user) === isFanNow ? user : { ...user, followers: isFanNow ? [{ user_id: me }] : [] };

export function withBuddyState<User extends UserWithSomeRelations>(
  user: User,
  state: BuddyState,
  me: number,
): User & UserWithRelations {
  if (hasRequests(user) && buddyState(user) === state) return user;
  const request = (budd_sender: number, budd_receiver: number): InviteRelation => {
    const now = new Date().toISOString();
    const dates = { budd_send_date: now, budd_received_date: now, budd_response_date: null };
    return { user_id: me, pivot: { budd_sender, budd_receiver, budd_state: 0, ...dates } };
  };
  return {
    ...user,
    invite_received: state === 'requestSent' ? [request(me, user.user_id)] : [],
    invite_sent: state === 'requestReceived' ? [request(user.user_id, me)] : [],
    friends_invited: state === 'buddies' ? [{ user_id: me }] : [],
    friends_accepted: [],
  };
}

/** Converts the answer of `user-relation-info` to a user record, so that optimistic changes apply to it too. */
export const relationsFromInfo = (
  user_id: number,
  { is_friend, is_fan }: RelationInfo,
  me: number,
): UserWithSomeRelations => ({
  user_id,
  followers: is_fan ? [{ user_id: me }] : [],
  friends_invited: is_friend ? [{ user_id: me }] : [],
  friends_accepted: [],
});

/** Derives a user's relations from the viewer's own lists, where each relation is seen from the other side. */
export function relationsFromLists(lists: AudienceLists, user_id: number): UserWithRelations {
  const me = lists.user_id;
  const ofUser = <Row extends { user_id: number }>(rows: Row[]) => rows.filter((row) => row.user_id === user_id);
  const relation = (rows: { user_id: number }[]) => ofUser(rows).map(() => ({ user_id: me }));
  const request = (rows: RequestRow[]) => ofUser(rows).map(({ pivot }) => ({ user_id: me, pivot }));
  return {
    user_id,
    followers: relation(lists.followings),
    friends_invited: relation(lists.friends_accepted),
    friends_accepted: relation(lists.friends_invited),
    invite_sent: request(lists.invite_received),
    invite_received: request(lists.invite_sent),
  };
}

/** Fills in missing relations as empty. */
export const withAllRelations = <User extends Partial<UserRelations>>(user: User): User & UserRelations => ({
  ...user,
  invite_sent: user.invite_sent ?? [],
  invite_received: user.invite_received ?? [],
  friends_invited: user.friends_invited ?? [],
  friends_accepted: user.friends_accepted ?? [],
  followers: user.followers ?? [],
});

/** Merges the answer of a profile. Fields beside `user_profile_details` have priority. */
export const detailsOf = ({
  user_profile_details,
  ...beside
}: {
  user_profile_details: ProfileDetails;
}): ProfileDetails => ({ ...user_profile_details, ...beside });

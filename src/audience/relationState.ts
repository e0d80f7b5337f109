import type { RelationInfo } from '@/core/records/audience';
import type { InviteRelation, UserRelations } from '@/core/records/profile';

/** As the viewer sees another user. `asked`: by the viewer; `asks`: that user waits for the viewer's answer. */
export type BuddyState = 'none' | 'asked' | 'asks' | 'buddies';

/** Any record of a user with relations. */
export type Related = { user_id: number } & UserRelations;

export const isFan = ({ followers }: Pick<UserRelations, 'followers'>) => followers.length > 0;

export function buddyState(user: UserRelations): BuddyState {
  if (user.friends_invited.length > 0 || user.friends_accepted.length > 0) return 'buddies';
  if (user.invite_sent.length > 0) return 'asks';
  return user.invite_received.length > 0 ? 'asked' : 'none';
}

/** The record after a change, or the same object when it says so already. */
export const withFan = <User extends Related>(user: User, fan: boolean, me: number): User =>
  isFan(user) === fan ? user : { ...user, followers: fan ? [{ user_id: me }] : [] };

export function withBuddyState<User extends Related>(user: User, state: BuddyState, me: number): User {
  if (buddyState(user) === state) return user;
  const request = (budd_sender: number, budd_receiver: number): InviteRelation => {
    const now = new Date().toISOString();
    const dates = { budd_send_date: now, budd_received_date: now, budd_response_date: null };
    return { user_id: me, pivot: { budd_sender, budd_receiver, budd_state: 0, ...dates } };
  };
  return {
    ...user,
    invite_received: state === 'asked' ? [request(me, user.user_id)] : [],
    invite_sent: state === 'asks' ? [request(user.user_id, me)] : [],
    friends_invited: state === 'buddies' ? [{ user_id: me }] : [],
    friends_accepted: [],
  };
}

/** What the back end tells of one user, in the form of every other record: so changes reach it too. */
export const relatedOf = (user_id: number, { is_friend, is_fan }: RelationInfo, me: number): Related => ({
  user_id,
  followers: is_fan ? [{ user_id: me }] : [],
  friends_invited: is_friend ? [{ user_id: me }] : [],
  friends_accepted: [],
  invite_sent: [],
  invite_received: [],
});

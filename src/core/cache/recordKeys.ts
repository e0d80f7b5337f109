import type { QueryKey } from '@tanstack/react-query';
import { parseId } from '../api/segment';
import { agoraKeys, opinionKeys, profileKeys } from './keys';

type Id = number | string | null;

/** The ids in a link, in a notification or in the parameters of a screen. */
export type RecordIds = { user_id?: Id; user_username?: string | null; ago_id?: Id; sond_id?: Id };

/**
 * The cache keys of the profile, the agora or the opinion that a link, a notification or a screen is about. The
 * opinions of an agora are left out: a reload would move the one that the user is reading.
 */
export function recordKeys({ user_username, user_id = user_username, ago_id, sond_id }: RecordIds): QueryKey[] {
  // The links of pushes contain the user's id as `user_username`.
  const [user, agora, opinion] = [user_id, ago_id, sond_id].map(parseId);
  return [
    ...(user ? [profileKeys.userProfile(user)] : []),
    ...(agora ? [agoraKeys.detail(agora), agoraKeys.people(agora)] : []),
    ...(opinion ? [opinionKeys.detail(opinion)] : []), // with its comments
  ];
}

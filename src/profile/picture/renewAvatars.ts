import { type Fields, rewriteInMemory, rewriteSnapshots } from '@/core/cache/rewriteRecords';
import type { FullUser, User } from '@/core/records/profile';

/** A record can stand in another of the same author: an opinion, the comment on it, the answer to that. */
const DEPTH = 3;

/** The user's picture stands beside everything that the user has written. */
export function renewAvatars({ user_id, profile: { prof_picture } }: Pick<FullUser, 'user_id' | 'profile'>) {
  const isOutdated = ({ user }: Fields) =>
    (user as User | null)?.user_id === user_id && (user as User).profile?.prof_picture !== prof_picture;
  const renew = (record: Fields) => {
    const user = record.user as User;
    return { ...record, user: { ...user, profile: { ...user.profile, prof_picture } } };
  };
  for (let depth = 0; depth < DEPTH; depth++) {
    rewriteInMemory(isOutdated, renew);
    rewriteSnapshots(isOutdated, renew);
  }
}

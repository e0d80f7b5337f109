import { retry } from '@/core/api/retry';
import { type Fields, rewriteInMemory, rewriteSnapshots } from '@/core/cache/rewriteRecords';
import { badgeFamilies } from '@/core/people/badges';
import type { FullUser, User } from '@/core/records/profile';
import { refreshUser } from '@/core/session/refreshUser';

/** A record can stand in another of the same author: an opinion, the comment on it, the answer to that. */
const DEPTH = 3;

const SHOWN = ['user_surname', 'user_name', 'user_username', ...badgeFamilies.map(({ field }) => field)] as const;

/** Name, badges and picture of the user stand beside everything that the user has written. */
export function renewAuthor(author: FullUser) {
  const { prof_picture } = author.profile;
  const isOutdated = ({ user }: Fields) => {
    const shown = user as User | null;
    if (shown?.user_id !== author.user_id) return false;
    return shown.profile?.prof_picture !== prof_picture || SHOWN.some((field) => shown[field] !== author[field]);
  };
  const renew = (record: Fields) => {
    const user = { ...(record.user as User) };
    const renewed = Object.fromEntries(SHOWN.map((field) => [field, author[field]]));
    return { ...record, user: { ...user, ...renewed, profile: { ...user.profile, prof_picture } } };
  };
  for (let depth = 0; depth < DEPTH; depth++) {
    rewriteInMemory(isOutdated, renew);
    rewriteSnapshots(isOutdated, renew);
  }
}

/** After a change of the viewer's own record. If it can't be loaded, the next start does. */
export const showOwnRecord = () => retry(refreshUser).then(renewAuthor, () => {});

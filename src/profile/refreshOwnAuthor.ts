import { retry } from '@/core/api/retry';
import { patchEverywhere, withChangedFields } from '@/core/cache/patchers';
import type { Fields } from '@/core/cache/rewriteRecords';
import { badgeFamilies } from '@/core/people/badges';
import type { FullUser } from '@/core/records/profile';
import { refreshUser } from '@/core/session/refreshUser';

const SHOWN = ['user_surname', 'user_name', 'user_username', ...badgeFamilies.map(({ field }) => field)] as const;

/** Name, badges and picture of the user stand in lists of people, and beside everything that the user has written. */
export function updateAuthorEverywhere(author: FullUser) {
  const { prof_picture } = author.profile;
  const shown = Object.fromEntries(SHOWN.map((field) => [field, author[field]]));
  patchEverywhere('user', (copy) => {
    if (copy.user_id !== author.user_id) return copy;
    const profile = copy.profile && withChangedFields(copy.profile as Fields, { prof_picture });
    return withChangedFields(copy, { ...shown, prof_picture, profile });
  });
}

/** After a change of the viewer's own record. If it can't be loaded, the next start does. */
export const refreshOwnAuthor = () => retry(refreshUser).then(updateAuthorEverywhere, () => {});

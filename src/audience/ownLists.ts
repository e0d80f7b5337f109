import type { InfiniteData } from '@tanstack/react-query';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import type { AudienceLists } from '@/core/records/audience';
import type { PageResult } from '@/core/records/page';
import type { AnyUserRow } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { type ListName, PRIVATE_LISTS, PUBLIC_LISTS, withoutPerson, withPerson } from './audienceLists';
import { RELATIONS, type UserWithRelations } from './relationState';

// Updates the viewer's own lists and counts right after a change, since their reload may be slow or fail.

type People = InfiniteData<PageResult<AnyUserRow>>;

const me = () => session.state().user.user_id;

const rewriteWhole = (rewrite: (lists: AudienceLists) => AudienceLists) =>
  updateCacheEntry<AudienceLists>(audienceKeys.whole(me()), rewrite);

/** The stored buddies are offered when the user shares or forwards something. */
export function removeStoredBuddy(user_id: number) {
  const buddies = storage.buddies.get() ?? [];
  const remaining = buddies.filter((buddy) => (buddy.user_id ?? buddy.id) !== user_id);
  if (remaining.length < buddies.length) storage.buddies.set(remaining);
}

export function removeFromOwnList(list: ListName, user_id: number) {
  rewriteWhole((lists) => withoutPerson(lists, list, user_id));
  if (list === 'buddies') removeStoredBuddy(user_id);
  if (!PRIVATE_LISTS.some((name) => name === list)) return;
  const queryKey = audienceKeys.list(list, me());
  updateCacheEntry<People>(queryKey, (rows) => ({
    ...rows,
    pages: rows.pages.map((page) => ({ ...page, data: page.data.filter((row) => row.user_id !== user_id) })),
  }));
  const remaining = queryClient.getQueryData<People>(queryKey);
  if (list === 'muted' && remaining)
    updateCacheEntry(audienceKeys.mutedNumber, () => remaining.pages.flatMap(({ data }) => data).length);
}

/**
 * Relations are removed from the record, since they would become outdated in the list. A record without a name can't be
 * shown: then the reload adds the person.
 */
export function addToOwnList(list: ListName, person: { user_id: number }) {
  if (!('user_username' in person)) return;
  const row = { ...person };
  for (const relation of RELATIONS) delete (row as Partial<UserWithRelations>)[relation];
  rewriteWhole((lists) => withPerson(lists, list, row));
}

/** Call this after a change between the viewer and the user. Public lists keep their rows until they load a page. */
export function reloadLists(user_id: number) {
  const pending = PRIVATE_LISTS.map((list) => audienceKeys.list(list, me()));
  for (const queryKey of [audienceKeys.whole(me()), audienceKeys.whole(user_id), ...pending]) {
    void queryClient.invalidateQueries({ queryKey });
  }
  for (const list of PUBLIC_LISTS) {
    void queryClient.invalidateQueries({ queryKey: audienceKeys.list(list, me()), refetchType: 'none' });
  }
}

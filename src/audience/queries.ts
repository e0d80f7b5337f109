import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { isUser, requireValid, validRows } from '@/core/api/checks';
import { loadPage, pagingOptions } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { audienceKeys, profileKeys } from '@/core/cache/keys';
import { persistedQuery } from '@/core/cache/persistedQuery';
import { queryClient } from '@/core/cache/queryClient';
import { parseNumber } from '@/core/format/numbers';
import { storeBlockedPeople } from '@/core/people/blocked';
import type { BuddySuggestion, BuddyToKnow } from '@/core/records/audience';
import type { PageResult } from '@/core/records/page';
import type { AnyUserRow } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import type { ListName } from './audienceLists';
import { getAudience, loadMuted } from './loadRelations';
import { withAllRelations } from './relationState';

/** All relation lists of a user at once. */
export const audienceQuery = (user_id: number) =>
  queryOptions({
    queryKey: audienceKeys.whole(user_id),
    async queryFn({ signal }) {
      const blockedBefore = storage.blockedPeople.get();
      const lists = await getAudience(user_id, { signal });
      // If somebody was blocked during the load, the answer may be older than that.
      const isLatest = storage.blockedPeople.get() === blockedBefore;
      if (isLatest && user_id === session.state().user.user_id) storeBlockedPeople(lists.blocked);
      return lists;
    },
  });

/** The field of the answer that contains the page of each list. */
const ENVELOPES = {
  buddies: 'buddies',
  fans: 'fans',
  'fan-of': 'fan_of',
  'invite-received': 'invite',
  'invite-sent': 'invite',
  blocked: 'blocked',
};

/** Muted users are loaded completely, as a single page. */
async function loadMutedPage(signal: AbortSignal): Promise<PageResult<AnyUserRow>> {
  const data = await loadMuted({ signal });
  queryClient.setQueryData(audienceKeys.mutedNumber, data.length);
  return { data, nextPage: null, prevPage: null };
}

export const loadListPage = (list: Exclude<ListName, 'muted'>, user_id: number, page: number, signal: AbortSignal) =>
  loadPage<AnyUserRow>(`api/user/audience/${list}/${segment(user_id)}`, ENVELOPES[list], page, {
    signal,
    isValid: isUser,
  });

/** One list, page by page. A change shifts its pages: `reloadLists` then marks it as stale. */
export const listQuery = (list: ListName, user_id: number) =>
  infiniteQueryOptions({
    queryKey: audienceKeys.list(list, user_id),
    queryFn: ({ pageParam, signal }) =>
      list === 'muted' ? loadMutedPage(signal) : loadListPage(list, user_id, pageParam, signal),
    ...pagingOptions,
    gcTime: 0, // a list that is opened again starts at page 1, instead of reloading all pages of last time
    staleTime: Infinity,
    refetchOnMount: 'always', // the list may be cached after all, if a screen below shows it too
  });

export const mutedCountQuery = queryOptions({
  ...persistedQuery(audienceKeys.mutedNumber, storage.mutedNumber),
  async queryFn({ signal }) {
    const answer = await call<{ muted_nb: number | string }>('api/user/get-muted-users-number', {
      signal,
      withoutSuccessFlag: true,
    });
    return requireValid(parseNumber(answer.muted_nb), Number.isInteger);
  },
  retry: false,
});

/** In spite of the name, these are strangers: people who match the viewer, sorted by match percentage. */
async function fetchBuddiesYouKnow(signal: AbortSignal) {
  const { result } = await call<{ result?: BuddySuggestion[] }>('api/user/buddies-you-may-want-to-know', { signal });
  return validRows(result ?? [], isUser).map(withAllRelations);
}

/** The people who match the viewer. Matches depend on badges, so a change of the viewer's badges must invalidate it. */
export const suggestionsQuery = queryOptions({
  queryKey: profileKeys.buddiesYouKnow,
  queryFn: ({ signal }) => fetchBuddiesYouKnow(signal),
});

export type PersonToKnow = BuddyToKnow & { buddy: BuddySuggestion };

/** The server adds an empty entry at both ends of the list. */
const peopleAmong = (entries: BuddyToKnow[]) =>
  entries
    .filter((entry): entry is PersonToKnow => isUser(entry.buddy))
    .map((entry) => ({ ...entry, buddy: withAllRelations<BuddySuggestion>(entry.buddy) }));

/** People who have common buddies with the viewer. The stored ones are shown until the answer arrives. */
export const buddiesToKnowQuery = queryOptions({
  ...persistedQuery(audienceKeys.buddiesToKnow, {
    get() {
      const people = peopleAmong(storage.buddiesYouMayKnow.get() ?? []);
      return people.length > 0 ? people : undefined;
    },
    set: (people: PersonToKnow[]) => storage.buddiesYouMayKnow.set(people),
  }),
  async queryFn({ signal }) {
    const { result } = await call<{ result?: BuddyToKnow[] }>('api/user/v2/buddies-to-know', { signal });
    return peopleAmong(validRows(result ?? []));
  },
});

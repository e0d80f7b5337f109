import { useInfiniteQuery } from '@tanstack/react-query';
import { matchesName } from '@/core/people/person';
import type { AgoraMember } from '@/core/records/agoras';
import type { PageResult } from '@/core/records/page';
import { useWithRemovedRows } from '@/core/ui/removedRows';
import { hasAsked, isMember } from '../membershipState';
import { membersAndRequestsQuery, requestsFirst } from './membersAndRequests';

/** For a moment after an approval, the list contains the answered request and the new member. */
export const rowId = ({ user_id, pivot }: AgoraMember) => (hasAsked(pivot) ? -user_id : user_id);

/**
 * The loaded requests and members who match the search, requests first. `people` has them in one array, `query` in
 * pages for a `PagedList`.
 */
export function useMembersAndRequests(ago_id: number, search: string, seesRequests: boolean) {
  const query = useInfiniteQuery(membersAndRequestsQuery(ago_id));
  const matchesSearch = matchesName(search);
  const visibleIn = (pages: PageResult<AgoraMember>[]) =>
    requestsFirst(pages).filter((person) => (seesRequests || isMember(person.pivot)) && matchesSearch(person));
  const loadedPages = query.data?.pages ?? [];
  const people = useWithRemovedRows(visibleIn(loadedPages), rowId, search);

  // If the last page adds no rows, `PagedList` loads the next one itself, so a search continues until somebody matches.
  // It only compares the number of rows: which of them are on the last page makes no difference.
  const countBeforeLastPage = visibleIn(loadedPages.slice(0, -1)).length;
  const pages = [people.slice(0, countBeforeLastPage), people.slice(countBeforeLastPage)].map((data) => ({ data }));
  const data = query.data && { ...query.data, pages };
  return { people, query: { ...query, data } as typeof query };
}

import { type InfiniteData, infiniteQueryOptions } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { pagingOptions, pageResult } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { persistedQuery } from '@/core/cache/persistedQuery';
import { agoraKeys } from '@/core/cache/keys';
import type { AgoraMember, AgoraMembersAnswer } from '@/core/records/agoras';
import type { PageResult } from '@/core/records/page';
import { uniquePeople } from '@/core/records/uniqueBy';
import { persisted } from '@/core/store/persisted';
import { isMemberRow } from '../api';
import { hasAsked, isMember } from '../membershipState';

type Pages = InfiniteData<PageResult<AgoraMember>, number>;

/** One page number leads through both lists. Invitations are no requests. */
async function loadEverybody(ago_id: number, page: number, signal: AbortSignal): Promise<PageResult<AgoraMember>> {
  const path = `api/agoras/members/${segment(ago_id)}?paginate&page=${page}`;
  const answer = await call<AgoraMembersAnswer>(path, { signal });
  const members = pageResult(answer.members, isMemberRow);
  const asked = answer.requests && pageResult(answer.requests, isMemberRow);
  const requests = asked?.data.filter((row) => hasAsked(row.pivot)) ?? [];
  return {
    data: [...requests, ...members.data],
    sent: `${members.sent} ${asked?.sent}`,
    nextPage: members.nextPage ?? asked?.nextPage ?? null,
    prevPage: null,
  };
}

const place = persisted.part('ReducerAgoraMember');

/** The first page as it was last seen, if it is that of this agora: only its rows tell. */
const keptPage = (ago_id: number) => ({
  get(): Pages | undefined {
    const { members, requests, page, hasMoreMembers, hasMoreRequests } = place.get();
    const data = [...requests, ...members];
    if (data.length === 0 || data.some(({ pivot }) => pivot?.agm_agora !== ago_id)) return undefined;
    const nextPage = hasMoreMembers || hasMoreRequests ? page : null;
    return { pages: [{ data, nextPage, prevPage: null }], pageParams: [1] };
  },
  set({ pages: [first] }: Pages) {
    const { data, nextPage } = first!;
    const requests = data.filter(({ pivot }) => hasAsked(pivot));
    const members = data.filter(({ pivot }) => !hasAsked(pivot));
    place.set({ members, requests, page: 2, hasMoreMembers: !!nextPage, hasMoreRequests: false });
  },
});

/** Members and requests at once. */
export const membersAndRequestsQuery = (ago_id: number) =>
  infiniteQueryOptions({
    ...persistedQuery(agoraKeys.everybody(ago_id), keptPage(ago_id)),
    queryFn: ({ pageParam, signal }) => loadEverybody(ago_id, pageParam, signal),
    ...pagingOptions,
  });

/** Requests, then members. Whoever was let in between two pages stands where the later one says. */
export function requestsFirst(pages: PageResult<AgoraMember>[]): AgoraMember[] {
  const people = uniquePeople(pages.flatMap(({ data }) => data));
  return [...people.filter(({ pivot }) => hasAsked(pivot)), ...people.filter(({ pivot }) => isMember(pivot))];
}

import { type InfiniteData, infiniteQueryOptions } from '@tanstack/react-query';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { findInPages, pagingOptions } from '@/core/api/pages';
import { pageKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { PageResult } from '@/core/records/page';
import type { PageModerationRequest } from '@/core/records/pages';
import { session } from '@/core/session/session';
import { reloadMyPages } from '../accounts/myPagesList';
import { fetchRequests, postAnswer } from '../api';

type Requests = InfiniteData<PageResult<PageModerationRequest>>;

/** The pending moderation requests to the signed-in account. They leave the cache when no screen shows them. */
export const requestsQuery = infiniteQueryOptions({
  queryKey: pageKeys.requests,
  queryFn: ({ pageParam, signal }) => fetchRequests(pageParam, signal),
  gcTime: 0,
  ...pagingOptions,
});

/** Keeps only the first page of the list, without the answered request. */
const resetToFirstPage = (list: Requests, answered: number): Requests => ({
  pages: list.pages.slice(0, 1).map((page) => ({ ...page, data: page.data.filter(({ up_id }) => up_id !== answered) })),
  pageParams: list.pageParams.slice(0, 1),
});

/** Cancels a running load first: answering a request moves all later rows, so a further page would skip one. */
async function reload(answered?: number) {
  const queryKey = pageKeys.requests;
  await queryClient.cancelQueries({ queryKey });
  if (answered !== undefined)
    queryClient.setQueryData<Requests>(queryKey, (list) => list && resetToFirstPage(list, answered));
  void queryClient.invalidateQueries({ queryKey });
  void reloadMyPages();
}

export async function answerAdminRequest(answer: 'accept' | 'revoke', up_id: number): Promise<void> {
  const isWaiting = () =>
    findInPages(
      (page) => fetchRequests(page, session.signal()),
      (request) => request.up_id === up_id,
    );
  try {
    await sendIdempotent(
      () => postAnswer(answer, up_id),
      async () => !(await isWaiting()),
    );
  } catch (failure) {
    // The request may have been answered on another phone.
    if (isGoneOrForbidden(failure)) await reload();
    throw failure;
  }
  await reload(up_id);
}

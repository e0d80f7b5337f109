import { focusManager } from '@tanstack/react-query';
import { suggestionsQuery } from '@/audience/queries';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { hitFullTimeout, isPermanent } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { requireValid } from '@/core/api/checks';
import { retry } from '@/core/api/retry';
import { countries, durations, giftTypes } from '@/core/cache/persistedLists';
import { myAgoras } from '@/core/cache/myAgoras';
import { queryClient } from '@/core/cache/queryClient';
import { getUserBalance } from '@/core/coins/balance';
import type { AppSetting } from '@/core/records/app';
import { storage } from '@/core/storage/storage';
import { isRecord } from '@/core/storage/stored';
import { removeExpired } from '@/stories/seen';
import { ownStories, storyTray } from '@/stories/useStories';
import { retryUntilAnswered } from './retryUntilAnswered';

async function fetchOpinionSetting(signal: AbortSignal) {
  const setting = await call<AppSetting>('api/app-settings', { signal, withoutSuccessFlag: true });
  storage.opinionSetting.set(requireValid(setting, isRecord));
}

/** Whoever comes back after that finds the stories loaded anew: they last a day. */
const STORIES_AGE_MS = 5 * 60_000;

/** What many screens need ready, each kept where they look for it. Until an answer comes, what was there stays. */
export function loadLists(signal: AbortSignal) {
  const load = (work: () => Promise<unknown>, until = signal) => void retryUntilAnswered(work, until).catch(() => {});
  const unless = (failure: unknown) => isPermanent(failure) || hitFullTimeout(failure); // as of a query
  const loadByCall = (work: () => Promise<unknown>) => load(() => retry(work, { signal, unless }));
  let visit = new AbortController();
  const loadStories = () => {
    visit.abort(); // else every return would leave one more load that tries again
    visit = new AbortController();
    load(() => queryClient.fetchQuery({ ...ownStories, staleTime: STORIES_AGE_MS }), visit.signal);
    load(() => queryClient.fetchInfiniteQuery({ ...storyTray, staleTime: STORIES_AGE_MS }), visit.signal);
  };

  loadByCall(fetchBuddies);
  loadByCall(() => fetchOpinionSetting(signal));
  load(() => queryClient.fetchQuery(suggestionsQuery));
  load(() => queryClient.fetchQuery(myAgoras));
  load(() => queryClient.fetchQuery(giftTypes));
  load(() => queryClient.fetchQuery(durations));
  load(() => queryClient.fetchQuery(countries));
  loadByCall(() => getUserBalance(signal));
  loadStories();
  const stop = focusManager.subscribe((isFocused) => {
    if (!isFocused) return;
    removeExpired();
    loadStories();
  });
  signal.addEventListener('abort', () => {
    stop();
    visit.abort();
  });
}

/** Says that the user is here. Nobody waits for these two: the next start, or the next tick, says it again. */
const tell = (path: string) => (signal: AbortSignal) => void call(path, { method: 'POST', signal }).catch(() => {});

/** The back end finds the country by the address that the phone asks from. */
export const updateUserLocation = tell('api/user/update-ip-location');
export const updateLastActivitty = tell('api/user/update-last-seen');

import { suggestionsQuery } from '@/audience/queries';
import { fetchBuddies } from '@/chat/fetchBuddies';
import { call } from '@/core/api/call';
import { checked } from '@/core/api/checks';
import type { Succeeded } from '@/core/api/judge';
import { retry } from '@/core/api/retry';
import { countries, durations, giftTypes } from '@/core/cache/keptLists';
import { myAgoras } from '@/core/cache/myAgoras';
import { queryClient } from '@/core/cache/queryClient';
import { getUserBalance } from '@/core/coins/balance';
import type { AppSetting } from '@/core/records/app';
import { storage } from '@/core/storage/storage';
import { isRecord } from '@/core/storage/stored';

/** What many screens need ready, each kept where they look for it. A load that fails leaves what was there. */
export function loadLists(signal: AbortSignal) {
  const load = (work: () => Promise<unknown>) => void retry(work, { signal }).catch(() => {});
  const ask = <Asked>(path: string, keep: (answer: Succeeded<Asked>) => void, bare = false) =>
    load(async () => keep(await call<Asked>(path, { signal, bare })));

  storage.buddies.set(null); // somebody may have left them since the last start
  load(() => fetchBuddies(signal));
  ask<AppSetting>('api/app-settings', (setting) => storage.opinionSetting.set(checked(setting, isRecord)), true);
  void queryClient.prefetchQuery(suggestionsQuery);
  void queryClient.prefetchQuery(myAgoras);
  void queryClient.prefetchQuery(giftTypes);
  void queryClient.prefetchQuery(durations);
  void queryClient.prefetchQuery(countries);
  load(() => getUserBalance(signal));
}

/** Says that the user is here. Nobody waits for these two: the next start, or the next tick, says it again. */
const tell = (path: string) => (signal: AbortSignal) => void call(path, { method: 'POST', signal }).catch(() => {});

/** The back end finds the country by the address that the phone asks from. */
export const updateUserLocation = tell('api/user/update-ip-location');
export const updateLastActivitty = tell('api/user/update-last-seen');

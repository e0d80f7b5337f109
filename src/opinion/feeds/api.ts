import { call } from '@/core/api/call';
import { isOpinion, validRows } from '@/core/api/checks';
import { loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import type { LastOpinionsPoll, NewestSeen, OpinionPage, OpinionRecord } from '@/core/records/opinions';
import { storage } from '@/core/storage/storage';

export type FetchPage = (page: number, signal?: AbortSignal) => Promise<OpinionPage>;

const pagesOf =
  (path: string, key: string): FetchPage =>
  (page, signal) =>
    loadPage<OpinionRecord>(path, key, page, { signal, isValid: isOpinion });

// Read once per app start: page 2 of one source doesn't continue page 1 of the other.
const forYouPath = storage.opinionSetting.get()?.setting_for_you_api_enabled
  ? 'api/opinions/for-you'
  : 'api/v2/opinion/randomV2';

export const fetchHomeOpinions = pagesOf('api/opinions/v2/welcome', 'opinions');
export const fetchRandomOrForYouOpinions = pagesOf(forYouPath, 'opinions');
export const fetchRecentsOpinions = pagesOf('api/opinions/v2/public?orderBy=sond_publishing', 'opinions');
export const fetchViralsOpinions = pagesOf('api/opinions/v2/public', 'opinions');
export const fetchPublicOpinions = pagesOf('api/opinions/public?orderBy=sond_publishing', 'opinions');
export const fetchBookmarks = pagesOf('api/opinions/bookmarks', 'data');
export const fetchOpinionSchedule = pagesOf('api/opinions/queued', 'data');

/** The answer has one opinion or none. */
const atMostOne =
  (path: string) =>
  async ({ signal }: { signal: AbortSignal }) => {
    const { data } = await call<{ data?: OpinionRecord | null }>(path, { signal, withoutSuccessFlag: true });
    return validRows(data ? [data] : [], isOpinion);
  };

export const fetchSponsoredOpinions = atMostOne('api/sponsoring/one');
export const fetchBoostedOpinions = atMostOne('api/boosting/one');

async function fetchLast(path: string, signal: AbortSignal): Promise<LastOpinionsPoll> {
  const { last_opinions, users, opinions } = await call<Partial<LastOpinionsPoll>>(path, {
    signal,
    withoutSuccessFlag: true,
  });
  return {
    last_opinions: Number(last_opinions) || 0,
    users: Array.isArray(users) ? users : [],
    opinions: Array.isArray(opinions) ? validRows(opinions, isOpinion) : [],
  };
}

/** Encodes the space of a time, but not its colons: `2026-01-31%2012:00:00`. */
const encodeTime = (time: NewestSeen) => segment(time).replaceAll('%3A', ':');

export const fetchLastOpinionsHome = (newestSeen: NewestSeen, signal: AbortSignal) =>
  fetchLast(`api/opinions/lastwelcome/${encodeTime(newestSeen)}`, signal);

export const fetchLastOpinionsPublic = (newestSeen: NewestSeen, signal: AbortSignal) =>
  fetchLast(`api/opinions/lastpublic/${encodeTime(newestSeen)}?orderBy=sond_publishing`, signal);

export const fetchLastOpinionsAgora = (ago_id: number, newestSeen: NewestSeen, signal: AbortSignal) =>
  fetchLast(`api/agoras/last_opinions/${segment(ago_id)}/${encodeTime(newestSeen)}`, signal);

import { queryOptions, useQuery } from '@tanstack/react-query';
import { call } from '../api/call';
import { validRows } from '../api/checks';
import type { Country } from '../records/app';
import type { OpinionDuration } from '../records/opinions';
import type { PageCategory } from '../records/pages';
import type { GiftType } from '../records/wallet';
import { storage } from '../storage/storage';
import type { Stored } from '../storage/stored';
import { persistedQuery, RESTORED_FROM_DISK, untilLoaded } from './persistedQuery';
import { keptKey } from './keys';
import { queryClient } from './queryClient';

function listAt<Row>(path: string, place: Stored<Row[]>) {
  return queryOptions({
    ...persistedQuery(keptKey(path), place),
    async queryFn({ signal }) {
      const answer = await call<Row[] | { data: Row[] }>(path, { signal, withoutSuccessFlag: true });
      return validRows('data' in answer ? answer.data : answer);
    },
    staleTime: untilLoaded,
  });
}

export const giftTypes = listAt<GiftType>('api/types_recompenses', storage.giftsPrice);
export const durations = listAt<OpinionDuration>('api/opinions/durees', storage.opinionDuration);
export const countries = listAt<Country>('api/ip-countries', storage.countryList);
export const pageCategories = { ...listAt<PageCategory>('api/page_categories', storage.categoriesPage), staleTime: 0 };

/**
 * The rows of such a list. Whoever shows it asks again for what could not be loaded at the start. Where nothing was kept,
 * `missing` tells what to show in its place: an empty list would say that there is nothing.
 */
export function usePersistedList<Row>(list: ReturnType<typeof listAt<Row>>) {
  const { data: rows = [], dataUpdatedAt, isFetching, refetch } = useQuery(list, queryClient);
  const isMissing = rows.length === 0 && dataUpdatedAt === RESTORED_FROM_DISK;
  return { rows, missing: isMissing && { hasFailed: !isFetching, onRetry: () => void refetch() } };
}

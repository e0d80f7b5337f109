import { useQuery } from '@tanstack/react-query';
import { call } from '../api/call';
import { rowsOf } from '../api/checks';
import type { OpinionDuration } from '../records/opinions';
import type { Country } from '../records/app';
import type { PageCategory } from '../records/pages';
import type { GiftType } from '../records/wallet';
import { storage } from '../storage/storage';
import type { Stored } from '../storage/stored';
import { useStored } from '../storage/useStored';
import { keptKey } from './keys';
import { queryClient } from './queryClient';

/** A list that is kept on the phone. A load that fails leaves what was there. `staleTime`: once in a session is enough. */
function keptRows<Row>(path: string, stored: Stored<Row[]>, staleTime = Infinity) {
  const queryFn = async ({ signal }: { signal: AbortSignal }) => {
    const answer = await call<Row[] | { data: Row[] }>(path, { signal, bare: true });
    stored.set(rowsOf('data' in answer ? answer.data : answer));
    return null;
  };
  return { stored, query: { queryKey: keptKey(path), queryFn, staleTime } };
}

export const giftTypes = keptRows<GiftType>('api/types_recompenses', storage.giftsPrice);
export const durations = keptRows<OpinionDuration>('api/opinions/durees', storage.opinionDuration);
export const countries = keptRows<Country>('api/ip-countries', storage.countryList);
export const pageCategories = keptRows<PageCategory>('api/page_categories', storage.categoriesPage, 0);

/**
 * The rows of such a list. Whoever shows it asks again for what could not be loaded at the start. Where nothing was kept,
 * `missing` tells what to show in its place: an empty list would say that there is nothing.
 */
export function useKeptRows<Row>({ stored, query }: ReturnType<typeof keptRows<Row>>) {
  const load = useQuery(query, queryClient);
  const rows = useStored(stored) ?? [];
  const isMissing = rows.length === 0 && !load.isSuccess;
  return { rows, missing: isMissing && { hasFailed: !load.isFetching, onRetry: () => void load.refetch() } };
}

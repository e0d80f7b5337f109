import { keepPreviousData, useQuery, type UseQueryResult } from '@tanstack/react-query';
import { hitFullTimeout, isUnanswered } from '@/core/api/ApiFailure';
import { sponsoringKeys } from '@/core/cache/keys';

export type ChartData<Data> = Pick<UseQueryResult<Data>, 'data' | 'isError' | 'isFetching' | 'isFetched'> & {
  refetch: () => unknown;
};

/**
 * What one section shows. Each choice has a name of its own, so the last one wins; the figures of the one before stay
 * as `data` while it loads. Nothing outlives the screen.
 */
export function useChartData<Data>(name: (string | number)[], load: () => Promise<Data>): ChartData<Data> {
  const { data, isError, isFetching, isFetched, refetch } = useQuery({
    queryKey: sponsoringKeys.figures(...name),
    queryFn: load,
    placeholderData: keepPreviousData,
    gcTime: 0,
    refetchOnReconnect: false,
    retryDelay: 2000,
    retry: (failures, failure) => failures < 3 && isUnanswered(failure) && !hitFullTimeout(failure),
  });
  return { data, isError, isFetching, isFetched, refetch };
}

/** For the picker of a section. Choosing what is chosen already loads it again. */
export const picking = <Value>(figures: ChartData<unknown>, value: Value, choose: (value: Value) => void) => ({
  value,
  onChange: (picked: Value) => (picked === value ? void figures.refetch() : choose(picked)),
});

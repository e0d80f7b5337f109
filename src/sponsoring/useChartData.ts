import { keepPreviousData, useQuery, type UseQueryResult } from '@tanstack/react-query';
import { hitFullTimeout, isUnanswered } from '@/core/api/ApiFailure';
import { sponsoringKeys } from '@/core/cache/keys';

export type ChartData<Data> = Pick<UseQueryResult<Data>, 'data' | 'isError' | 'isFetching' | 'isFetched'> & {
  refetch: () => unknown;
};

/**
 * Loads the data of one chart. `key` is the cache key: the chart and the chosen filters. While the data for another
 * filter loads, `data` keeps the previous result. Nothing is cached after the screen unmounts.
 */
export function useChartData<Data>(key: (string | number)[], load: () => Promise<Data>): ChartData<Data> {
  const { data, isError, isFetching, isFetched, refetch } = useQuery({
    queryKey: sponsoringKeys.figures(...key),
    queryFn: load,
    placeholderData: keepPreviousData,
    gcTime: 0,
    refetchOnReconnect: false,
    retryDelay: 2000,
    retry: (failures, failure) => failures < 3 && isUnanswered(failure) && !hitFullTimeout(failure),
  });
  return { data, isError, isFetching, isFetched, refetch };
}

/** The props of a chart's filter. Choosing the current value again reloads the data. */
export const pickerProps = <Value>(chart: ChartData<unknown>, value: Value, setValue: (value: Value) => void) => ({
  value,
  onChange: (chosen: Value) => (chosen === value ? void chart.refetch() : setValue(chosen)),
});

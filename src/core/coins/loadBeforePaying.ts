import { type QueryKey, useQuery } from '@tanstack/react-query';
import { queryClient } from '../cache/queryClient';
import { loadWallet } from './balance';

/**
 * Loads the wallet, and with `load` everything else that the price depends on. Call it before the user can spend coins,
 * since the data on the phone may be old. For example, coins have arrived, or the user has paid on another phone.
 */
export async function loadBeforePaying<Data>(load: () => Promise<Data>) {
  const [data, { transactions }] = await Promise.all([load(), loadWallet()]);
  return { data, transactions };
}

/**
 * `loadBeforePaying` for the content of a dialog or sheet. It runs each time the content is mounted, and when `enabled`
 * becomes true. The user can pay only with the status `ready`.
 */
export function useLoadBeforePaying<Data>(queryKey: QueryKey, load: () => Promise<Data>, enabled = true) {
  const { data, isError, isFetching, refetch } = useQuery(
    { queryKey, queryFn: () => loadBeforePaying(load), enabled, retry: false, gcTime: 0 },
    queryClient,
  );
  const status = !enabled || isFetching ? 'waiting' : isError ? 'failed' : 'ready';
  return { status, data: data?.data, reload: () => void refetch() } as const;
}

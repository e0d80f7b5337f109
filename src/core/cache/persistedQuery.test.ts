import { QueryObserver } from '@tanstack/react-query';
import { secureStore } from '@/platform/secureStore';
import { leaveApp } from '../../../tests/leaveApp';
import { signIn, switchAccount } from '../session/sessionLife';
import { storage } from '../storage/storage';
import { persistedQuery } from './persistedQuery';
import { clearCache, queryClient } from './queryClient';

jest.useFakeTimers();
jest.spyOn(secureStore, 'set').mockResolvedValue();
jest.spyOn(secureStore, 'delete').mockResolvedValue();

const load = jest.fn<Promise<number>, []>();
const number = { ...persistedQuery(['number'], storage.mutedNumber), queryFn: load, retry: false };
const shown = () => queryClient.getQueryData(number.queryKey);

beforeEach(() => signIn('a'));

it('restores an edited value at the next start, and keeps it when the reload fails', async () => {
  queryClient.setQueryData(number.queryKey, 3);
  await jest.advanceTimersByTimeAsync(5000);
  clearCache();

  load.mockRejectedValueOnce(new Error());
  const unsubscribe = new QueryObserver(queryClient, number).subscribe(() => {});
  await jest.advanceTimersByTimeAsync(5000);
  expect(load).toHaveBeenCalledTimes(1);
  expect({ shown: shown(), stored: storage.mutedNumber.get() }).toEqual({ shown: 3, stored: 3 });
  unsubscribe();
});

it('writes at once when the app goes to the background', () => {
  queryClient.setQueryData(number.queryKey, 5);
  expect(storage.mutedNumber.get()).toBeUndefined();
  leaveApp();
  expect(storage.mutedNumber.get()).toBe(5);
});

it('stores nothing for the next account, neither an edit just before the switch nor a running load', async () => {
  let answer = (_: number) => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  void queryClient.prefetchQuery(number);
  queryClient.setQueryData(number.queryKey, 3);
  const switched = switchAccount('b');
  await jest.advanceTimersByTimeAsync(600); // during the switch
  answer(4);
  await jest.advanceTimersByTimeAsync(6000);
  await switched;
  expect({ shown: shown(), stored: storage.mutedNumber.get() }).toEqual({ shown: undefined, stored: undefined });
});

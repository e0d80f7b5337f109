import { act, renderHook } from '@testing-library/react-native';
import { openScreen } from '../../tests/openScreen';
import { useLatestRequest } from './useLatestRequest';

let leave = () => {};
const wrapper = openScreen({
  addListener: (_: 'blur', listener: () => void) => {
    leave = listener;
    return () => {};
  },
});

it.each([
  { then: 'nothing else happens', next: null, begun: 1, told: 1, running: null },
  { then: 'the same is asked again', next: 'account', begun: 1, told: 1, running: null },
  { then: 'something else is asked', next: 'code', begun: 2, told: 0, running: 'code' },
  { then: 'the screen is left', next: 'leave', begun: 1, told: 0, running: null },
])('a request fails after $then: told $told times', async ({ next, begun, told, running }) => {
  const { result } = await renderHook(useLatestRequest, { wrapper });
  const started: (() => void)[] = [];
  const onFailure = jest.fn();
  const ask = (name: string) =>
    void result.current.attempt(
      name,
      () => new Promise((_, reject) => started.push(() => reject(new Error()))),
      onFailure,
    );

  await act(() => ask('account'));
  if (next) await act(() => (next === 'leave' ? leave() : ask(next)));
  await act(() => started[0]?.());
  expect(started).toHaveLength(begun);
  expect(onFailure).toHaveBeenCalledTimes(told);
  expect(result.current.running).toBe(running);
});

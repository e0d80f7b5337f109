import { act, renderHook } from '@testing-library/react-native';
import { openScreen } from '../../tests/openScreen';
import { useLatestRequest } from './useLatestRequest';

let leaveScreen = () => {};
const wrapper = openScreen({
  addListener: (_: 'blur', listener: () => void) => {
    leaveScreen = listener;
    return () => {};
  },
});

it.each([
  { before: 'nothing else happens', next: null, sent: 1, reported: 1, running: null },
  { before: 'the same request is made again', next: 'account', sent: 1, reported: 1, running: null },
  { before: 'another request is made', next: 'code', sent: 2, reported: 0, running: 'code' },
  { before: 'the user leaves the screen', next: 'leave', sent: 1, reported: 0, running: null },
])('$before, then the request fails: reported $reported times', async ({ next, sent, reported, running }) => {
  const { result } = await renderHook(useLatestRequest, { wrapper });
  const failRequest: (() => void)[] = [];
  const onFailure = jest.fn();
  const attempt = (name: string) =>
    void result.current.attempt(
      name,
      () => new Promise((_, reject) => failRequest.push(() => reject(new Error()))),
      onFailure,
    );

  await act(() => attempt('account'));
  if (next) await act(() => (next === 'leave' ? leaveScreen() : attempt(next)));
  await act(() => failRequest[0]?.());
  const outcome = { sent: failRequest.length, reported: onFailure.mock.calls.length, running: result.current.running };
  expect(outcome).toEqual({ sent, reported, running });
});

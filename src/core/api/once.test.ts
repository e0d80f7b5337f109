import { session } from '../session/session';
import { ApiFailure, type FailureKind } from './ApiFailure';
import { once } from './once';

const failure = (kind: FailureKind, status?: number) => new ApiFailure(kind, kind, { status });

beforeEach(() => {
  jest.useFakeTimers();
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'a' });
});
afterEach(() => jest.useRealTimers());

/** What came of it: its result, or how it failed. */
async function outcome(run: Promise<unknown>, afterMs = 600_000) {
  const settled = run.catch(({ kind }: ApiFailure) => kind);
  await jest.advanceTimersByTimeAsync(afterMs);
  return Promise.race([settled, Promise.resolve('open')]);
}

const lost = () => Promise.reject(failure('timeout'));

it.each([
  ['offline', undefined, true],
  ['timeout', undefined, true],
  ['unreadable', undefined, true],
  ['incomplete', 200, true],
  ['status', 503, true],
  ['refused', 200, false],
  ['status', 400, false],
] as const)('looks for what ended as %s %s: %s', async (kind, status, isLookedFor) => {
  const find = jest.fn(() => Promise.resolve('found'));
  const run = once(() => Promise.reject(failure(kind, status)), find);
  expect(await outcome(run)).toBe(isLookedFor ? 'found' : kind);
  expect(find).toHaveBeenCalledTimes(isLookedFor ? 1 : 0);
});

it('fails only when it is surely not there', async () => {
  const find = jest.fn<Promise<boolean>, []>().mockRejectedValue(failure('offline'));
  const send = jest.fn(lost);
  const run = once(send, find);
  expect(await outcome(run)).toBe('open');
  expect(find.mock.calls.length).toBeGreaterThan(10);

  find.mockResolvedValue(false);
  expect(await outcome(run)).toBe('timeout');
  expect(send).toHaveBeenCalledTimes(1);
});

it.each([
  ['refused', 200],
  ['status', 404],
  ['status', 403],
] as const)('ends where the place of it is closed to the user: %s %s', async (kind, status) => {
  expect(await outcome(once(lost, () => Promise.reject(failure(kind, status))))).toBe('timeout');
});

it('sends what may have left before only when it was not found', async () => {
  const send = jest.fn(() => Promise.resolve('sent'));
  expect(await outcome(once(send, () => Promise.resolve('found'), { mayBeThere: true }))).toBe('found');
  expect(send).not.toHaveBeenCalled();
  expect(await outcome(once(send, () => Promise.resolve(false), { mayBeThere: true }))).toBe('sent');
});

it('ends with its session', async () => {
  const run = once(lost, lost);
  expect(await outcome(run)).toBe('open');
  session.dispatch({ type: 'SIGN_OUT' });
  expect(await outcome(run)).toBe('aborted');
});

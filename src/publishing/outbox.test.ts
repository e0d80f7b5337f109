import { ApiFailure, type FailureKind } from '@/core/api/ApiFailure';
import { session } from '@/core/session/session';
import { compress } from '@/platform/compressor';
import { mediaFile } from '@/platform/mediaFile';
import { createOutbox, type Job, type Sending, shownOf } from './outbox';

jest.mock('@/platform/compressor');

const { operations, run } = createOutbox();
const shown = () => shownOf(operations.getState());
const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const job = (more: Partial<Job>): Job => ({
  caption: 'one',
  phases: ['compressing', 'publishing'],
  files: [],
  send: async () => {},
  ...more,
});

const untilAbort = (signal?: AbortSignal) =>
  new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(new ApiFailure('aborted', ''))));
const stuckAt = (percent: number) => (sending: Sending) => {
  sending.onProgress(percent);
  return untilAbort(sending.signal);
};
const offline = () => Promise.reject(new ApiFailure('offline', ''));

beforeEach(() => {
  jest.useFakeTimers();
  jest.resetAllMocks();
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
});

it('gives each operation its own progress and cancel, and ends the rest with the session', async () => {
  const first = run(job({ send: stuckAt(30) }));
  const second = run(job({ caption: 'two', send: stuckAt(60) }));
  await pass();
  expect(shown()).toMatchObject({ caption: 'two', phase: 'publishing', percent: 60 });
  shown()!.cancel();
  expect(shown()).toMatchObject({ caption: 'one', percent: 30 });
  expect((await second).how).toBe('failed');

  session.dispatch({ type: 'SIGN_OUT' });
  expect(operations.getState()).toEqual([]);
  expect((await first).how).toBe('dropped');
});

it.each(['is cancelled', 'fails'])('stops every compression and sends nothing when one %s', async (end) => {
  let fail = () => {};
  jest.mocked(compress).mockImplementation((_kind, _uri, options) => {
    options?.onProgress?.(0.4);
    return Promise.race([untilAbort(options?.signal), new Promise<never>((_, reject) => (fail = reject))]);
  });
  const send = jest.fn();
  const outcome = run(job({ files: [mediaFile('/a.mp4'), mediaFile('/b.mp4')], send }));
  expect(shown()).toMatchObject({ phase: 'compressing', percent: 40 });
  if (end === 'fails') fail();
  else shown()!.cancel();
  expect((await outcome).how).toBe('failed');
  expect(jest.mocked(compress).mock.calls.map(([, , options]) => options?.signal?.aborted)).toEqual([true, true]);
  expect(send).not.toHaveBeenCalled();
});

it('rests unseen between tries, compresses once, and gives up in the end', async () => {
  jest.mocked(compress).mockResolvedValue('/small.jpg');
  const file = mediaFile('/a.jpg');
  const uris: string[] = [];
  const send = ({ compressed }: Sending) => (uris.push(compressed(file).uri), offline());
  const outcome = run(job({ files: [file], resends: 2, send }));
  await pass(1999);
  expect([uris.length, shown()]).toEqual([1, undefined]);
  await pass(10_000);
  expect((await outcome).how).toBe('failed');
  expect(uris).toEqual(['/small.jpg', '/small.jpg', '/small.jpg']);
  expect(compress).toHaveBeenCalledTimes(1);
});

it.each<[string, FailureKind, Job['hasArrived'], string]>([
  ['has arrived', 'offline', async () => true, 'sent'],
  ['may have arrived', 'offline', offline, 'failed'],
  ['has arrived behind a gateway that gave up', 'unreadable', async () => true, 'sent'],
  ['may still be worked on', 'timeout', async () => false, 'failed'],
])('does not send again what %s', async (_, kind, hasArrived, how) => {
  const send = jest.fn().mockRejectedValue(new ApiFailure(kind, ''));
  const outcome = run(job({ send, hasArrived, resends: 3 }));
  await pass(60_000);
  expect((await outcome).how).toBe(how);
  expect(send).toHaveBeenCalledTimes(1);
});

it('tells the truth about a cancel that came too late', async () => {
  const outcome = run(job({ send: stuckAt(100), hasArrived: async () => true }));
  await pass();
  shown()!.cancel();
  expect(shown()).toBeUndefined();
  await pass(2000);
  expect((await outcome).how).toBe('sent');
});

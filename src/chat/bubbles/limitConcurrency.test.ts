import { wait } from '../../../tests/time';
import { limitConcurrency } from './limitConcurrency';

jest.mock('@/platform/files', () => ({}));

test('jobs wait for their turn, also after a failure, and aborted ones never start', async () => {
  const run = limitConcurrency(2);
  /** The jobs that have started, each with a function that makes it fail. */
  const started = new Map<string, () => void>();
  const start = (name: string) => {
    const request = new AbortController();
    run(() => new Promise((_, reject) => started.set(name, reject)), request.signal).catch(() => {});
    return request;
  };
  const [, , third] = ['a', 'b', 'c', 'd', 'e'].map(start);
  third!.abort();
  started.get('a')!();
  await wait();
  expect([...started.keys()]).toEqual(['a', 'b', 'd']);

  started.get('b')!();
  started.get('d')!();
  await wait();
  ['f', 'g'].forEach(start);
  expect([...started.keys()]).toEqual(['a', 'b', 'd', 'e', 'f']);
});

import { wait } from '../../../tests/time';
import { limitConcurrency } from './limitConcurrency';

jest.mock('@/platform/files', () => ({})); // only for downloads

test('two jobs run at a time, the next one starts after a failure, and aborted ones never start', async () => {
  const run = limitConcurrency(2);
  /** The jobs that have started, each with a function that makes it fail. */
  const started = new Map<string, () => void>();
  const startedNames = () => [...started.keys()].join('');
  const add = (name: string) => {
    const request = new AbortController();
    run(() => new Promise((_, reject) => started.set(name, reject)), request.signal).catch(() => {});
    return request;
  };
  const fail = async (...names: string[]) => {
    for (const name of names) started.get(name)!();
    await wait();
  };

  add('a');
  add('b');
  const c = add('c');
  add('d');
  add('e');
  c.abort();
  await fail('a');
  expect(startedNames()).toBe('abd');

  await fail('b', 'd'); // only `e` is left, so one slot is free
  add('f');
  add('g');
  expect(startedNames()).toBe('abdef');
});

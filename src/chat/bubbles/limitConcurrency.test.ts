import { wait } from '../../../tests/time';
import { limitConcurrency } from './limitConcurrency';

jest.mock('@/platform/files', () => ({}));

test('works wait for their turn, a failure frees it, and what was called off never begins', async () => {
  const inTurn = limitConcurrency(2);
  const begun = new Map<string, () => void>();
  const ask = (name: string) => {
    const life = new AbortController();
    inTurn(() => new Promise((_, fail) => begun.set(name, fail)), life.signal).catch(() => {});
    return life;
  };
  const [, , third] = ['a', 'b', 'c', 'd', 'e'].map(ask);
  third!.abort();
  begun.get('a')!();
  await wait();
  expect([...begun.keys()]).toEqual(['a', 'b', 'd']);

  begun.get('b')!();
  begun.get('d')!();
  await wait();
  ['f', 'g'].forEach(ask);
  expect([...begun.keys()]).toEqual(['a', 'b', 'd', 'e', 'f']);
});

import * as info from '@react-native-community/netinfo';
import { pause } from '@/core/api/retry';

/**
 * Each way takes half of `ms`.
 * - stay: there is no way out, and the phone tells it.
 * - drop: it never arrives.
 * - late: all has left when the line breaks, and the back end stores it 1 to 15 s afterwards.
 * - lose: it breaks off on its way back.
 * - a number: that status comes in its place.
 */
export type NetworkFault = { how?: 'stay' | 'drop' | 'late' | 'lose' | number; ms?: number };

type Fetch = typeof fetch;
const node = globalThis as unknown as { fetch: Fetch; nodeFetch: Fetch };

/**
 * Lies between the app and the local back end, for long walks by a fake clock. The date stays the true one, which the
 * back end has too.
 */
export function flakyNetwork() {
  const real = node.nodeFetch;
  const listeners = new Set<(state: info.NetInfoState) => void>();
  let underway = 0;
  let isOnline = true;
  const state = () => ({ isConnected: isOnline }) as info.NetInfoState;

  const network = {
    /** Of each request, as it leaves. */
    fate: (_path: string, _method: string): NetworkFault => ({}),
    /** As the phone itself knows it. */
    setOnline(isNow: boolean) {
      isOnline = isNow;
      listeners.forEach((tell) => tell(state()));
    },
    /** Lets time pass for the app. What the back end has to do is done in it. */
    async advanceTime(ms: number) {
      for (let left = ms; left > 0; left -= 1000) {
        await jest.advanceTimersByTimeAsync(Math.min(left, 1000));
        for (let quiet = 0; quiet < 3; quiet = underway > 0 ? 0 : quiet + 1) await new Promise(setImmediate);
      }
    },
    /** For what the test itself asks of the back end. */
    async withoutFaults<Result>(work: () => Promise<Result>): Promise<Result> {
      const [fate, wasOnline] = [network.fate, isOnline];
      Object.assign(network, { fate: () => ({}) });
      isOnline = true;
      let hasEnded = false;
      const result = work().finally(() => (hasEnded = true));
      while (!hasEnded) await network.advanceTime(100);
      Object.assign(network, { fate });
      isOnline = wasOnline;
      return result;
    },
    end() {
      Object.assign(node, { fetch: real, nodeFetch: real });
      jest.useRealTimers();
    },
  };

  const fetch = async (address: string, options: RequestInit = {}) => {
    const { how, ms = 0 } = network.fate(address, options.method ?? 'GET');
    const way = async () => {
      const [called, end] = [new AbortController(), () => called.abort()];
      options.signal?.addEventListener('abort', end);
      await pause(ms / 2, called.signal).finally(() => options.signal?.removeEventListener('abort', end));
      if (!isOnline || options.signal?.aborted) throw new Error('Broken off');
    };
    // Once there, it is handled, whether or not anybody still waits for it.
    async function handle() {
      underway++;
      return real(address, { ...options, signal: undefined })
        .then(async (response) => ({ status: response.status, text: await response.text() }))
        .finally(() => underway--);
    }
    await way();
    if (how === 'stay') throw new Error(options.body === undefined ? 'Refused' : 'Nothing has left');
    if (typeof how === 'number') return { status: how, ok: false, text: async () => '{}', json: async () => ({}) };
    if (how === 'late') setTimeout(() => void handle(), 1000 + ((37 * ms) % 14_000));
    if (how === 'drop' || how === 'late') throw new Error('Dropped');
    const { status, text } = await handle();
    await way();
    if (how === 'lose') throw new Error('Lost');
    return { status, ok: status === 200, text: async () => text, json: async () => JSON.parse(text) as unknown };
  };
  Object.assign(node, { fetch, nodeFetch: fetch });
  jest.mocked(info.fetch).mockImplementation(async () => state());
  jest.mocked(info.addEventListener).mockImplementation((listener) => {
    listeners.add(listener);
    listener(state());
    return () => void listeners.delete(listener);
  });
  jest.useFakeTimers({ doNotFake: ['Date', 'nextTick', 'setImmediate', 'clearImmediate', 'queueMicrotask'] });
  return network;
}

import * as info from '@react-native-community/netinfo';
import { pause } from '@/core/api/retry';

/**
 * What happens to a request. The request and its answer each take half of `ms`.
 * - stay: the request isn't sent, and the phone reports that.
 * - drop: it never reaches the server.
 * - late: the connection breaks, but the server still handles the request 1 to 15 s later.
 * - lose: the server handles it, but the answer is lost.
 * - a number: the request isn't handled, and this status is the answer.
 */
export type NetworkFault = { failure?: 'stay' | 'drop' | 'late' | 'lose' | number; ms?: number };

type Fetch = typeof fetch;
const node = globalThis as unknown as { fetch: Fetch; nodeFetch: Fetch };

/**
 * Puts a network that can fail between the app and the local back end, and installs fake timers. `Date` stays real,
 * since the back end uses the real time too.
 */
export function flakyNetwork() {
  const real = node.nodeFetch;
  const listeners = new Set<(state: info.NetInfoState) => void>();
  let pendingRequests = 0;
  let isOnline = true;
  const state = () => ({ isConnected: isOnline }) as info.NetInfoState;

  const network = {
    /** Decides what happens to a request when it is sent. */
    faultOf: (_path: string, _method: string): NetworkFault => ({}),
    /** Changes the network state that the phone reports. */
    setOnline(isNow: boolean) {
      isOnline = isNow;
      listeners.forEach((notify) => notify(state()));
    },
    /** Advances the fake timers, and waits in real time until the back end has handled its requests. */
    async advanceTime(ms: number) {
      for (let remainingMs = ms; remainingMs > 0; remainingMs -= 1000) {
        await jest.advanceTimersByTimeAsync(Math.min(remainingMs, 1000));
        // An answer may lead to a new request. So no request may be pending three times in a row.
        let idleTurns = 0;
        while (idleTurns < 3) {
          await new Promise(setImmediate);
          idleTurns = pendingRequests > 0 ? 0 : idleTurns + 1;
        }
      }
    },
    /** Runs the test's own requests on a working network. */
    async withoutFaults<Result>(work: () => Promise<Result>): Promise<Result> {
      const [faultOf, wasOnline] = [network.faultOf, isOnline];
      Object.assign(network, { faultOf: () => ({}) });
      isOnline = true;
      let hasEnded = false;
      const result = work().finally(() => (hasEnded = true));
      while (!hasEnded) await network.advanceTime(100);
      Object.assign(network, { faultOf });
      isOnline = wasOnline;
      return result;
    },
    /** Restores the real network and timers. */
    restore() {
      Object.assign(node, { fetch: real, nodeFetch: real });
      jest.useRealTimers();
    },
  };

  const fetch = async (address: string, options: RequestInit = {}) => {
    const { failure, ms = 0 } = network.faultOf(address, options.method ?? 'GET');
    const travel = async () => {
      const waiting = new AbortController();
      const stopWaiting = () => waiting.abort();
      options.signal?.addEventListener('abort', stopWaiting);
      await pause(ms / 2, waiting.signal).finally(() => options.signal?.removeEventListener('abort', stopWaiting));
      if (!isOnline || options.signal?.aborted) throw new Error('Broken off');
    };
    // The server handles what has arrived, even if the app has aborted the request.
    async function handle() {
      pendingRequests++;
      return real(address, { ...options, signal: undefined })
        .then(async (response) => ({ status: response.status, text: await response.text() }))
        .finally(() => pendingRequests--);
    }
    await travel();
    if (failure === 'stay') throw new Error(options.body === undefined ? 'Refused' : 'Nothing was sent');
    if (typeof failure === 'number')
      return { status: failure, ok: false, text: async () => '{}', json: async () => ({}) };
    // The delay varies with `ms`, but is the same in each run.
    if (failure === 'late') setTimeout(() => void handle(), 1000 + ((37 * ms) % 14_000));
    if (failure === 'drop' || failure === 'late') throw new Error('Dropped');
    const { status, text } = await handle();
    await travel();
    if (failure === 'lose') throw new Error('Lost');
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

import { isUnanswered } from '@/core/api/ApiFailure';
import { pause } from '@/core/api/retry';
import { queryClient } from '@/core/cache/queryClient';
import { onOnlineChange } from '@/platform/network';

/** Before the second further try, then twice as long each time: a long list may never get through a slow line. */
const REST_MS = 60_000;

/** The network is back, or the back end has answered something. */
const signOfLife = (signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    let wasOnline = true;
    const ends = [
      onOnlineChange((isOnline) => {
        if (isOnline && !wasOnline) end();
        wasOnline = isOnline;
      }),
      queryClient.getQueryCache().subscribe((event) => {
        if (event.type === 'updated' && event.action.type === 'success' && !event.action.manual) end();
      }),
    ];
    function end() {
      ends.forEach((stop) => stop());
      signal.removeEventListener('abort', end);
      resolve();
    }
    signal.addEventListener('abort', end);
  });

/** For what is loaded once: a load that got no answer is made again when there is hope for one. Any other failure stays. */
export async function retryUntilAnswered<Result>(load: () => Promise<Result>, signal: AbortSignal): Promise<Result> {
  for (let restMs = 0; ; restMs = 2 * restMs || REST_MS) {
    try {
      return await load();
    } catch (failure) {
      if (signal.aborted || !isUnanswered(failure)) throw failure;
    }
    await Promise.all([pause(restMs, signal), signOfLife(signal)]);
  }
}

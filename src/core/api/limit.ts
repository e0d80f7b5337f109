/**
 * Ends with the first of several signals, or after a time: phones have neither AbortSignal.any nor AbortSignal.timeout.
 * `release` it when the work is over, or the signals keep it for as long as they live.
 */
export function limit(signals: (AbortSignal | undefined)[], timeoutMs?: number) {
  const controller = new AbortController();
  const end = () => controller.abort();
  let isTimedOut = false;
  const timer =
    timeoutMs === undefined
      ? undefined
      : setTimeout(() => {
          isTimedOut = !controller.signal.aborted;
          end();
        }, timeoutMs);

  for (const signal of signals) {
    if (signal?.aborted) end();
    else signal?.addEventListener('abort', end);
  }
  return {
    signal: controller.signal,
    isTimedOut: () => isTimedOut,
    release() {
      clearTimeout(timer);
      for (const signal of signals) signal?.removeEventListener('abort', end);
    },
  };
}

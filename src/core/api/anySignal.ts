/**
 * Aborts with the first of several signals. Call `release` when the work is done: with `AbortSignal.any` the session's
 * signal would keep a listener for every request that was ever sent.
 */
export function anySignal(signals: (AbortSignal | undefined)[]) {
  const controller = new AbortController();
  const abort = () => controller.abort();
  for (const signal of signals) {
    if (signal?.aborted) abort();
    else signal?.addEventListener('abort', abort);
  }
  return {
    signal: controller.signal,
    release() {
      for (const signal of signals) signal?.removeEventListener('abort', abort);
    },
  };
}

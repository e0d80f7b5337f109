/**
 * Ends with the first of several signals: phones have no AbortSignal.any. `release` it when the work is over, or the
 * signals keep it for as long as they live.
 */
export function limit(signals: (AbortSignal | undefined)[]) {
  const controller = new AbortController();
  const end = () => controller.abort();
  for (const signal of signals) {
    if (signal?.aborted) end();
    else signal?.addEventListener('abort', end);
  }
  return {
    signal: controller.signal,
    release() {
      for (const signal of signals) signal?.removeEventListener('abort', end);
    },
  };
}

import { useRef, useState } from 'react';

/** Sends one request of a screen at a time. While it runs, further calls of `send` return the same promise. */
export function useSending() {
  const [isSending, setSending] = useState(false);
  const running = useRef<Promise<void> | null>(null);

  /** Resolves when the running request has ended. `work` must handle its own errors. */
  function send(work: () => Promise<void>): Promise<void> {
    setSending(true);
    if (!running.current)
      running.current = work().finally(() => {
        running.current = null;
        setSending(false);
      });
    return running.current;
  }

  return { isSending, send };
}

import { useRef, useState } from 'react';

/** One request of a screen at a time: asked again while it runs, by whatever button or key, nothing is sent. */
export function useSending() {
  const [isSending, setSending] = useState(false);
  const running = useRef<Promise<void> | null>(null);

  /** Resolves when the request that runs has ended. `work` tells its own failure. */
  function send(work: () => Promise<void>): Promise<void> {
    setSending(true);
    running.current ??= work().finally(() => {
      running.current = null;
      setSending(false);
    });
    return running.current;
  }

  return { isSending, send };
}

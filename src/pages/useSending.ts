import { useState } from 'react';

/** A change that the user waits for. Unlike an attempt it goes on, and tells its end, when its screen is left. */
export function useSending() {
  const [isSending, setSending] = useState(false);
  async function send(work: () => Promise<void>, onFailure: (failure: unknown) => void) {
    if (isSending) return;
    setSending(true);
    await work().catch(onFailure);
    setSending(false);
  }
  return [isSending, send] as const;
}

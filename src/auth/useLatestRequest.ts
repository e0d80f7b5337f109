import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { logBug } from '@/async/logBug';
import type { TextKey } from '@/i18n/texts';

export type Attempt = (
  name: string,
  work: (signal: AbortSignal) => Promise<void>,
  onFailure: (failure: unknown) => void,
) => Promise<void>;

/**
 * Runs one request of a screen at a time. While a request runs, another `attempt` with the same name does nothing; one
 * with a different name aborts the first. Leaving the screen aborts the request too. After an abort, `onFailure` is not
 * called.
 */
export function useLatestRequest() {
  const navigation = useNavigation();
  const [running, setRunning] = useState<string | null>(null);
  /** Why the last attempt failed. The caller sets it, and the next attempt clears it. */
  const [notice, setNotice] = useState<TextKey | null>(null);
  const latest = useRef<{ name: string; controller: AbortController } | null>(null);

  useEffect(() => {
    const abortRequest = () => {
      latest.current?.controller.abort();
      latest.current = null;
      setRunning(null);
    };
    const removeListener = navigation.addListener('blur', abortRequest);
    return () => {
      removeListener();
      abortRequest();
    };
  }, [navigation]);

  const attempt: Attempt = async (name, work, onFailure) => {
    if (latest.current?.name === name) return;
    latest.current?.controller.abort();
    const request = { name, controller: new AbortController() };
    latest.current = request;
    setRunning(name);
    setNotice(null);
    try {
      await work(request.controller.signal);
    } catch (failure) {
      logBug(failure);
      if (!request.controller.signal.aborted) onFailure(failure);
    }
    if (latest.current !== request) return;
    latest.current = null;
    setRunning(null);
  };

  return { running, notice, setNotice, attempt };
}

import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import type { TextKey } from '@/i18n/texts';

export type Attempt = (
  name: string,
  work: (signal: AbortSignal) => Promise<void>,
  onFailure: (failure: unknown) => void,
) => Promise<void>;

/**
 * What a screen asks of the back end, one thing at a time. The same thing asked for again while it runs is not sent
 * twice; another one overtakes it. Whoever leaves the screen is not called back by an answer that comes after: nothing
 * more happens then, failures included.
 */
export function useLatestRequest() {
  const navigation = useNavigation();
  const [running, setRunning] = useState<string | null>(null);
  /** Why the last attempt failed. It goes when the next one begins. */
  const [notice, setNotice] = useState<TextKey | null>(null);
  const latest = useRef<{ name: string; end: AbortController } | null>(null);

  useEffect(() => {
    const leave = () => {
      latest.current?.end.abort();
      latest.current = null;
      setRunning(null);
    };
    const removeListener = navigation.addListener('blur', leave);
    return () => {
      removeListener();
      leave();
    };
  }, [navigation]);

  const attempt: Attempt = async (name, work, onFailure) => {
    if (latest.current?.name === name) return;
    latest.current?.end.abort();
    const mine = { name, end: new AbortController() };
    latest.current = mine;
    setRunning(name);
    setNotice(null);
    try {
      await work(mine.end.signal);
    } catch (failure) {
      if (!mine.end.signal.aborted) onFailure(failure);
    }
    if (latest.current !== mine) return;
    latest.current = null;
    setRunning(null);
  };

  return { running, notice, setNotice, attempt };
}

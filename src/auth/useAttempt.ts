import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';

export type Attempt = (
  name: string,
  work: (signal: AbortSignal) => Promise<void>,
  onFailure: (failure: unknown) => void,
) => Promise<void>;

/**
 * What a screen asks of the back end, one thing at a time. A later press overtakes the one before it, and whoever
 * leaves the screen is not called back by an answer that comes after: nothing more happens then, failures included.
 */
export function useAttempt() {
  const navigation = useNavigation();
  const [running, setRunning] = useState<string | null>(null);
  const latest = useRef<AbortController | null>(null);

  useEffect(() => {
    const end = () => latest.current?.abort();
    const removeListener = navigation.addListener('blur', () => {
      end();
      setRunning(null);
    });
    return () => {
      removeListener();
      end();
    };
  }, [navigation]);

  const attempt: Attempt = async (name, work, onFailure) => {
    latest.current?.abort();
    const mine = new AbortController();
    latest.current = mine;
    setRunning(name);
    try {
      await work(mine.signal);
    } catch (failure) {
      if (!mine.signal.aborted) onFailure(failure);
    }
    if (latest.current === mine) setRunning(null);
  };

  return { running, attempt };
}

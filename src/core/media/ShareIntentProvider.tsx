import { createContext, type PropsWithChildren, use, useEffect, useState } from 'react';
import { onSessionEnded } from '@/core/session/sessionLife';
import { clearSharedIn, onSharedIn, type SharedIn } from '@/platform/sharedIn';

type Waiting = {
  shareIntent: SharedIn | null;
  /** The user has put it into an opinion: a composer that is open takes it. */
  isForOpinion: boolean;
};

const nothing: Waiting = { shareIntent: null, isForOpinion: false };

const ShareIntentContext = createContext({ ...nothing, putIntoOpinion: () => {}, resetShareIntent: () => {} });

/**
 * What another app shared into this one; it stays until a screen has taken it, until the next is shared, or until the
 * account signs out that it was shared with.
 */
export function ShareIntentProvider({ children }: PropsWithChildren) {
  const [waiting, setWaiting] = useState(nothing);
  const resetShareIntent = () => setWaiting(nothing);
  const putIntoOpinion = () => setWaiting((now) => ({ ...now, isForOpinion: true }));
  useEffect(() => {
    const stop = onSharedIn((shareIntent) => setWaiting({ shareIntent, isForOpinion: false }));
    return () => {
      stop();
      clearSharedIn();
    };
  }, []);
  useEffect(() => onSessionEnded(resetShareIntent), []);
  return <ShareIntentContext value={{ ...waiting, putIntoOpinion, resetShareIntent }}>{children}</ShareIntentContext>;
}

export const useShareIntentContext = () => use(ShareIntentContext);

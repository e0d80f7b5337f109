import { createContext, type PropsWithChildren, use, useEffect, useState } from 'react';
import { onSessionEnded } from '@/core/session/sessionLife';
import { clearSharedIn, onSharedIn, type SharedIn } from '@/platform/sharedIn';

type ShareIntent = { shareIntent: SharedIn | null; resetShareIntent: () => void };

const ShareIntentContext = createContext<ShareIntent>({ shareIntent: null, resetShareIntent: () => {} });

/**
 * What another app shared into this one; it stays until a screen has taken it, until the next is shared, or until the
 * account signs out that it was shared with.
 */
export function ShareIntentProvider({ children }: PropsWithChildren) {
  const [shareIntent, setShareIntent] = useState<SharedIn | null>(null);
  useEffect(() => {
    const stop = onSharedIn(setShareIntent);
    return () => {
      stop();
      clearSharedIn();
    };
  }, []);
  useEffect(() => onSessionEnded(() => setShareIntent(null)), []);
  return (
    <ShareIntentContext value={{ shareIntent, resetShareIntent: () => setShareIntent(null) }}>
      {children}
    </ShareIntentContext>
  );
}

export const useShareIntentContext = () => use(ShareIntentContext);

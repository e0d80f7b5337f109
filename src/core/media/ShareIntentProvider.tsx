import { createContext, type PropsWithChildren, use, useEffect, useState } from 'react';
import { onSessionEnded } from '@/core/session/sessionLife';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { clearSharedIn, onSharedIn, type SharedIn } from '@/platform/sharedIn';
import { fileKind } from './fileKinds';

const ShareIntentContext = createContext({ shareIntent: null as SharedIn | null, resetShareIntent: () => {} });

/** Of files, only pictures and videos can be put into an opinion or a message. */
function usable(shared: SharedIn | null): SharedIn | null {
  if (!shared || 'text' in shared) return shared;
  const kind = fileKind(shared.file.name) ?? shared.file.kind;
  return kind === 'image' || kind === 'video' ? { file: { ...shared.file, kind } } : null;
}

const showRefused = () =>
  showAlert(text('opinion:sorry'), inLanguage('Ce fichier n’a pas pu être partagé.', 'This file could not be shared.'));

/**
 * What another app shared into this one; it stays until a screen has taken it, until the next is shared, or until the
 * account signs out that it was shared with.
 */
export function ShareIntentProvider({ children }: PropsWithChildren) {
  const [shareIntent, setShareIntent] = useState<SharedIn | null>(null);
  const resetShareIntent = () => setShareIntent(null);
  useEffect(() => {
    const stop = onSharedIn((shared) => {
      const next = usable(shared);
      if (next) setShareIntent(next);
      else showRefused();
    });
    return () => {
      stop();
      clearSharedIn();
    };
  }, []);
  useEffect(() => onSessionEnded(resetShareIntent), []);
  return <ShareIntentContext value={{ shareIntent, resetShareIntent }}>{children}</ShareIntentContext>;
}

export const useShareIntentContext = () => use(ShareIntentContext);

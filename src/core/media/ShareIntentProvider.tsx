import { createContext, type PropsWithChildren, use, useEffect, useState } from 'react';
import { onSessionEnded } from '@/core/session/sessionLife';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { clearSharedIn, onSharedIn, type SharedIn } from '@/platform/sharedIn';
import { fileKind } from './fileKinds';

const ShareIntentContext = createContext({ shareIntent: null as SharedIn | null, resetShareIntent: () => {} });

/** Returns null for a file that is neither a picture nor a video: opinions and messages can't contain it. */
function acceptedContent(shared: SharedIn | null): SharedIn | null {
  if (!shared || 'text' in shared) return shared;
  const kind = fileKind(shared.file.name) ?? shared.file.kind;
  return kind === 'image' || kind === 'video' ? { file: { ...shared.file, kind } } : null;
}

const showRefused = () =>
  showAlert(text('opinion:sorry'), inLanguage('Ce fichier n’a pas pu être partagé.', 'This file could not be shared.'));

/**
 * Provides the content that another app has shared into this one. It is cleared when a screen has used it, when new
 * content is shared, or when the user signs out.
 */
export function ShareIntentProvider({ children }: PropsWithChildren) {
  const [shareIntent, setShareIntent] = useState<SharedIn | null>(null);
  const resetShareIntent = () => setShareIntent(null);
  useEffect(() => {
    const unsubscribe = onSharedIn((shared) => {
      const content = acceptedContent(shared);
      if (content) setShareIntent(content);
      else showRefused();
    });
    return () => {
      unsubscribe();
      clearSharedIn();
    };
  }, []);
  useEffect(() => onSessionEnded(resetShareIntent), []);
  return <ShareIntentContext value={{ shareIntent, resetShareIntent }}>{children}</ShareIntentContext>;
}

export const useShareIntentContext = () => use(ShareIntentContext);

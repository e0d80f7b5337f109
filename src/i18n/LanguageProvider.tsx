import { type ReactNode, useSyncExternalStore } from 'react';
import { currentLanguage, LanguageContext, onLanguageChange } from './i18n';

/** Re-renders every text when the language changes. */
export function LanguageProvider({ children }: { children: ReactNode }) {
  return <LanguageContext value={useSyncExternalStore(onLanguageChange, currentLanguage)}>{children}</LanguageContext>;
}

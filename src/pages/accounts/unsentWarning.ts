import { hasUnstoredUpload } from '@/core/api/upload';
import { inLanguage } from '@/i18n/i18n';

/**
 * What the user would lose by leaving the account now, in words; empty = nothing. What is stored until the back end has
 * it comes back with the account, but a document on its way ends with the session.
 */
export const unsentWarning = (): string =>
  hasUnstoredUpload()
    ? inLanguage(
        'Un envoi n’est pas terminé : il sera perdu si vous quittez ce compte maintenant.',
        'Something has not been sent yet: it will be lost if you leave this account now.',
      )
    : '';

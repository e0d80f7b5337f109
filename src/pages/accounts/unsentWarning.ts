import { hasUnstoredUpload } from '@/core/api/upload';
import { inLanguage } from '@/i18n/i18n';

/**
 * The warning to show before the user leaves the account, or an empty text. Opinions, messages and the like are stored
 * and sent after the next sign-in. Other uploads, such as an identity document, are lost with the session.
 */
export const unsentWarning = (): string =>
  hasUnstoredUpload()
    ? inLanguage(
        'Un envoi n’est pas terminé : il sera perdu si vous quittez ce compte maintenant.',
        'Something has not been sent yet: it will be lost if you leave this account now.',
      )
    : '';

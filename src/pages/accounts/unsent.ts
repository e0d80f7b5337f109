import { outbox } from '@/comments/input/outbox';
import { hasUnstoredUpload } from '@/core/api/upload';
import { inLanguage } from '@/i18n/i18n';

/**
 * What the user would lose by leaving the account now, in words; empty = nothing. Messages, publications and payments
 * come back with it, but a comment or a document on its way ends with the session.
 */
export function unsent(): string {
  const { running, failed } = outbox().getState();
  if (running.length + failed.length === 0 && !hasUnstoredUpload()) return '';
  return inLanguage(
    'Un envoi n’est pas terminé : il sera perdu si vous quittez ce compte maintenant.',
    'Something has not been sent yet: it will be lost if you leave this account now.',
  );
}

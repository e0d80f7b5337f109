import { outbox } from '@/comments/input/outbox';
import { hasUnstoredUpload } from '@/core/api/upload';
import { inLanguage } from '@/i18n/i18n';
import { opinionOutbox } from '@/publishing/useOpinionContext';
import { storyOutbox } from '@/publishing/useStoryContext';

/**
 * What the user would lose by leaving the account now, in words; empty = nothing. Messages and payments come back with
 * it, but what else is on its way ends with the session.
 */
export function unsent(): string {
  const { running, failed } = outbox().getState();
  const all = [...opinionOutbox.operations.getState(), ...storyOutbox.operations.getState(), ...running, ...failed];
  if (all.length === 0 && !hasUnstoredUpload()) return '';
  return inLanguage(
    'Un envoi n’est pas terminé : il sera perdu si vous quittez ce compte maintenant.',
    'Something has not been sent yet: it will be lost if you leave this account now.',
  );
}

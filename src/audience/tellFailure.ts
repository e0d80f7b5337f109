import { showFailure } from '@/core/ui/showFailure';
import { text } from '@/i18n/i18n';

/** Of a change of a relation. */
export const tellFailure = (failure: unknown) =>
  showFailure(failure, text('opinion:sorry'), text('opinion:anErrorHasOccurredTryAgain'));

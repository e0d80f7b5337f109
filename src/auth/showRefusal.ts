import { isUnanswered, isRejectedInput } from '@/core/api/ApiFailure';
import { showFailure, showNoConnection } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';

export function showProblem(
  failure: unknown,
  message = text('profilEdit:weEncounteredAProblemUpdatingYourInformation'),
) {
  // Before a sign-in, a page in place of the answer is most likely that of a network that wants a login first.
  if (isUnanswered(failure)) showNoConnection();
  else showFailure(failure, text('profilEdit:sorry'), message);
}

/** Of what was typed and looked for in vain. Any other failure tells nothing of it. */
const showWrong = (french: string, english: string) => (failure: unknown) =>
  showProblem(failure, isRejectedInput(failure) ? inLanguage(french, english) : undefined);

export const showWrongCode = showWrong("Le code n'est pas valide.", 'The code is invalid.');

export const showUnknownUser = showWrong(
  "Cet utilisateur n'existe pas, vérifiez si l'email est correct.",
  'This user does not exist, check if the email is correct.',
);

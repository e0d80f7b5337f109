import { isUnanswered } from '@/core/api/ApiFailure';
import { showFailure, showNoConnection } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';

/** Before a sign-in, a page in place of the answer is most likely that of a network that wants a login first. */
const sorry = (failure: unknown, message: string) =>
  isUnanswered(failure) ? showNoConnection() : showFailure(failure, text('profilEdit:sorry'), message);

export const showWrongCode = (failure: unknown) =>
  sorry(failure, inLanguage("Le code n'est pas valide.", 'The code is invalid.'));

export const showProblem = (failure: unknown) =>
  sorry(failure, text('profilEdit:weEncounteredAProblemUpdatingYourInformation'));

export const showUnknownUser = (failure: unknown) =>
  sorry(
    failure,
    inLanguage(
      "Cet utilisateur n'existe pas, vérifiez si l'email est correct.",
      'This user does not exist, check if the email is correct.',
    ),
  );

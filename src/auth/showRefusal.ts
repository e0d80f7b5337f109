import { isRejectedInput, isUnanswered } from '@/core/api/ApiFailure';
import { showFailure, showNoConnection } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';

export function showProblem(
  failure: unknown,
  message = text('profilEdit:weEncounteredAProblemUpdatingYourInformation'),
) {
  // This includes unreadable answers: before a sign-in, they are most likely the login page of a Wi-Fi network.
  if (isUnanswered(failure)) showNoConnection();
  else showFailure(failure, text('profilEdit:sorry'), message);
}

/** Names the input as the reason only if the server has rejected it. */
const failureDialog = (french: string, english: string) => (failure: unknown) =>
  showProblem(failure, isRejectedInput(failure) ? inLanguage(french, english) : undefined);

export const showCodeFailure = failureDialog("Le code n'est pas valide.", 'The code is invalid.');

export const showUserFailure = failureDialog(
  "Cet utilisateur n'existe pas, vérifiez si l'email est correct.",
  'This user does not exist, check if the email is correct.',
);

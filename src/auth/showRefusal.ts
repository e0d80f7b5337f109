import { showFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';

const sorry = (failure: unknown, message: string) => showFailure(failure, text('profilEdit:sorry'), message);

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

import { cutText } from '@/core/text/cutText';
import { displayText } from '@/core/text/markup';
import { outcomeUnknownText } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { FailedSubmission } from './commentStore';

export function showUnsent({ target, failure }: FailedSubmission, onRetry: () => void) {
  const notSentText = [
    inLanguage("Votre commentaire à l'opinion ", 'Your comment to the opinion'),
    `"${cutText(displayText(target.opinion.sond_caption), 50)}..."`,
    inLanguage("n'a pas pu être envoyé", 'could not be sent'),
  ].join('\n\n');
  showAlert(text('opinion:sorry'), failure === 'outcomeUnknown' ? outcomeUnknownText() : notSentText, {
    buttons: [
      { text: text('opinionScreen:cancel'), style: 'cancel' },
      { text: inLanguage('Réessayez', 'Try again'), onPress: onRetry },
    ],
  });
}

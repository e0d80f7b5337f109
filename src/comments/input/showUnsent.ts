import { displayText } from '@/core/text/markup';
import { outcomeUnknownText } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { FailedSubmission } from './commentStore';

export function showUnsent({ target, failure }: FailedSubmission, onRetry: () => void) {
  const quote = `\n\n"${displayText(target.opinion.sond_caption).slice(0, 50)}..."\n\n`;
  showAlert(
    text('opinion:sorry'),
    failure === 'outcomeUnknown'
      ? outcomeUnknownText()
      : inLanguage(
          `Votre commentaire à l'opinion ${quote}n'a pas pu être envoyé`,
          `Your comment to the opinion${quote}could not be sent`,
        ),
    {
      buttons: [
        { text: text('opinionScreen:cancel'), style: 'cancel' },
        { text: inLanguage('Réessayez', 'Try again'), onPress: onRetry },
      ],
    },
  );
}

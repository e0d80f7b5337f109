import { displayText } from '@/core/text/markup';
import { outcomeUnknownText } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { CommentSubmission } from './commentStore';

export function showUnsent({ target, isUnsure }: CommentSubmission, tryAgain: () => void) {
  const quoted = `\n\n"${displayText(target.opinion.sond_caption).slice(0, 50)}..."\n\n`;
  showAlert(
    text('opinion:sorry'),
    isUnsure
      ? outcomeUnknownText()
      : inLanguage(
          `Votre commentaire à l'opinion ${quoted}n'a pas pu être envoyé`,
          `Your comment to the opinion${quoted}could not be sent`,
        ),
    {
      buttons: [
        { text: text('opinionScreen:cancel'), style: 'cancel' },
        { text: inLanguage('Réessayez', 'Try again'), onPress: tryAgain },
      ],
    },
  );
}

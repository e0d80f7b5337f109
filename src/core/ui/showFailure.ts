import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { copyText } from '@/platform/share';
import { isAborted, isNotFound, isOffline, isOutcomeUnknown, isInconclusive } from '../api/ApiFailure';
import { copyForm, firstLines } from '../text/markup';

export function showNoConnection() {
  showAlert(text('login:noInternetConnection'), text('login:messageNoInternetConnection'));
}

/** Not "try again": it may be done. */
export const outcomeUnknownText = () =>
  inLanguage(
    'La connexion a été interrompue : on ne sait pas si cela a été fait. Vérifiez avant de réessayer.',
    "The connection broke off: it isn't known whether this was done. Check before you try again.",
  );

/** Not "try again": it has gone, or is not for this user any more. */
export const goneText = () => inLanguage("Ce contenu n'est plus disponible.", 'This content is no longer available.');

/** The same where only some of several have got something. */
export const unsureAbout = (names: string) => `${names}${inLanguage(' :', ':')} ${outcomeUnknownText()}`;

/**
 * The dialog for something that the user asked for and that has failed: the lost connection, or what the screen has to
 * say of a refusal. An answer that is late, unreadable or incomplete is neither, and only keeps the title. Nothing is
 * said of what was called off or has ended with the session.
 *
 *     onError: (failure) => showFailure(failure, text('opinion:sorry')),
 */
export function showFailure(
  failure: unknown,
  title: string,
  message = isNotFound(failure) ? goneText() : inLanguage('Réessayez dans un instant.', 'Try again in a moment.'),
): void {
  if (isAborted(failure)) return;
  if (isOffline(failure)) showNoConnection();
  else if (isOutcomeUnknown(failure)) showAlert(title, outcomeUnknownText());
  else showAlert(title, isInconclusive(failure) ? text('opinion:anErrorHasOccurredTryAgain') : message);
}

/** Where a screen has nothing of its own to say, but perhaps of a further try. */
export const showDefaultFailure = (
  failure: unknown,
  title = text('opinion:sorry'),
  tryAgain = text('opinion:anErrorHasOccurredTryAgain'),
) => showFailure(failure, title, isNotFound(failure) ? goneText() : tryAgain);

/** With the words for which there is no place any more: they can be copied. */
export function tellGone(words = '', told = goneText()) {
  const whole = copyForm(words);
  const begun = firstLines(whole, 3).trimEnd();
  const quoted = words && `\n\n"${begun}${begun === whole.trimEnd() ? '' : '...'}"`;
  const copy = () => void copyText(whole).catch(() => {});
  showAlert(text('opinion:sorry'), told + quoted, {
    buttons: [...(words ? [{ text: text('oneToOneMessage:copy'), onPress: copy }] : []), { text: 'OK' }],
  });
}

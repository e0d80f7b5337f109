import { useMutation } from '@tanstack/react-query';
import { isOutcomeUnknown } from '@/core/api/ApiFailure';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import { useOnScreenLeft } from '@/core/navigation/useOnScreenLeft';
import { session } from '@/core/session/session';
import { Delete } from '@/core/ui/Delete';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { block } from './muteAndBlock';

type Props = {
  user_id: number;
  title: string;
  open: boolean;
  onClose: () => void;
  sourceFrom: RouteParams['Audience']['sourceFrom'];
};

/** It had left before it was called off. */
const tellBlocked = () =>
  showAlert(
    '',
    inLanguage(
      'Il était trop tard pour annuler : cette personne est bloquée. Vous pouvez la débloquer dans votre audience.',
      'It was too late to cancel: this person is blocked. You can unblock them in your audience.',
    ),
  );

/** Asks before it blocks a user, and then leads to the viewer's own people: the blocked one's screen is left for good. */
export function BlockDialog({ user_id, title, open, onClose, sourceFrom }: Props) {
  const { navigate } = useAppNavigation();
  const { mutate, reset } = useMutation({
    mutationFn: (signal: AbortSignal) => block(user_id, signal),
    onSuccess: (_, signal) => signal.aborted && tellBlocked(),
    onError: (failure, signal) => (!signal.aborted || isOutcomeUnknown(failure)) && showDefaultFailure(failure),
  });
  useOnScreenLeft(reset); // a late answer pulls nobody back

  function showBlocked() {
    const { user_id: me, user_surname, user_name } = session.state().user;
    navigate('Audience', { user_id: me, user_surname, user_name, sourceFrom });
  }

  return (
    <Delete
      title={title}
      deleteModal={open}
      setDeleteModal={onClose}
      onConfirm={(done, signal) =>
        mutate(signal, { onSuccess: () => signal.aborted || showBlocked(), onSettled: done })
      }
    />
  );
}

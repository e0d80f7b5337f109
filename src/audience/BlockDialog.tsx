import { useMutation } from '@tanstack/react-query';
import { useMove } from '@/core/navigation/move';
import type { RouteParams } from '@/core/navigation/routes';
import { useOnScreenLeft } from '@/core/navigation/useOnScreenLeft';
import { session } from '@/core/session/session';
import { Delete } from '@/core/ui/Delete';
import { tellFailure } from '@/core/ui/showFailure';
import { block } from './muteAndBlock';

type Props = {
  user_id: number;
  title: string;
  open: boolean;
  onClose: () => void;
  sourceFrom: RouteParams['Audience']['sourceFrom'];
};

/** Asks before it blocks a user, and then leads to the viewer's own people: the blocked one's screen is left for good. */
export function BlockDialog({ user_id, title, open, onClose, sourceFrom }: Props) {
  const { navigate } = useMove();
  const { mutate, reset } = useMutation({
    mutationFn: (signal: AbortSignal) => block(user_id, signal),
    onError: tellFailure,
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

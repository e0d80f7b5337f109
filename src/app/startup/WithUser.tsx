import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useSession } from '@/core/session/session';
import { Button } from '@/core/ui/Button';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useText } from '@/i18n/i18n';
import { signOutOrAlert } from '@/settings/signOutOrAlert';
import { signedInUserQuery } from './useSignedInUser';

type Props = { children: ReactNode };

function WithUser({ children }: Props) {
  return useSession((state) => state.user.user_id !== 0) ? children : <WaitingForUser />;
}

/**
 * The layout of every screen. A screen mounts only when the signed-in user is loaded, so it never sees `user_id` 0.
 * The navigator calls this function instead of rendering it, so it can't use hooks itself.
 */
export const screenLayout = ({ children }: Props) => <WithUser>{children}</WithUser>;

/** Has its own sign-out button, since the settings can't be opened yet. */
function WaitingForUser() {
  const text = useText();
  const { errorUpdateCount, isFetching, refetch } = useQuery(signedInUserQuery);
  // Not `isError`, which is false again during each retry.
  if (errorUpdateCount === 0) return <Loading />;
  return (
    <FailedState onRetry={() => void refetch()} isRetrying={isFetching}>
      <Button variant="plain" text={text('profilParam:logout')} onPress={signOutOrAlert} />
    </FailedState>
  );
}

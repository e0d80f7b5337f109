import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useSession } from '@/core/session/session';
import { Button } from '@/core/ui/Button';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useText } from '@/i18n/i18n';
import { signOutOrTell } from '@/settings/signOutOrTell';
import { signedInUser } from './useSignedInUser';

type Props = { children: ReactNode };

function WithUser({ children }: Props) {
  return useSession((state) => state.user.user_id !== 0) ? children : <WaitingForUser />;
}

/** The layout of every screen: it is drawn once it is known who is signed in, so none has to think of user 0. */
export const withUser = ({ children }: Props) => <WithUser>{children}</WithUser>;

/** It stands in place of the settings too, so it has a way out of its own. */
function WaitingForUser() {
  const text = useText();
  const { errorUpdateCount, isFetching, refetch } = useQuery(signedInUser);
  if (errorUpdateCount === 0) return <Loading />;
  return (
    <FailedState onRetry={() => void refetch()} isRetrying={isFetching}>
      <Button look="plain" text={text('profilParam:logout')} onPress={signOutOrTell} />
    </FailedState>
  );
}

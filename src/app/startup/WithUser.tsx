import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useSession } from '@/core/session/session';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { signedInUser } from './useSignedInUser';

type Props = { children: ReactNode };

function WithUser({ children }: Props) {
  return useSession((state) => state.user.user_id !== 0) ? children : <WaitingForUser />;
}

/** The layout of every screen: it is drawn once it is known who is signed in, so none has to think of user 0. */
export const withUser = ({ children }: Props) => <WithUser>{children}</WithUser>;

function WaitingForUser() {
  const { errorUpdateCount, isFetching, refetch } = useQuery({ ...signedInUser, enabled: false });
  return errorUpdateCount > 0 ? <FailedState onRetry={() => void refetch()} isRetrying={isFetching} /> : <Loading />;
}

import { lazy } from 'react';
import { LoginStack } from '@/auth/LoginStack';
import { useSession } from '@/core/session/session';
import { Connecting } from '@/core/ui/Connecting';
import { OverlayHost } from '@/core/ui/OverlayHost';

// Browsers load this code only after a sign-in, so that the sign-in screen shows sooner.
const SignedIn = lazy(async () => ({ default: (await import('./SignedIn')).SignedIn }));

/** Shows the sign-in screens, or the screens of the signed-in user. */
export function RootSwitch() {
  const isSwitching = useSession((state) => state.isConnectingMutliAccount);
  const token = useSession((state) => state.access_token);
  if (isSwitching) return <Connecting />;
  if (!token) {
    return (
      <OverlayHost>
        <LoginStack />
      </OverlayHost>
    );
  }
  return <SignedIn key={token} />;
}

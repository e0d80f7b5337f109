import { lazy } from 'react';
import { LoginStack } from '@/auth/LoginStack';
import { useSession } from '@/core/session/session';
import { Connecting } from '@/core/ui/Connecting';
import { OverlayHost } from '@/core/ui/OverlayHost';

// A browser fetches this part when somebody signs in: the sign-in screen stands sooner without it.
const SignedIn = lazy(async () => ({ default: (await import('./SignedIn')).SignedIn }));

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

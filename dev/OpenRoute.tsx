import { useEffect } from 'react';
import { App } from '@/app/App';
import { navigationRef } from '@/app/navigation/deepLinks';
import type { RouteName } from '@/core/navigation/routes';
import { secrets } from '@/core/session/secrets';
import { session } from '@/core/session/session';
import { signOut } from '@/core/session/sessionLife';
import { routeSamples } from './routeSamples';
import { signInAs } from './signInAs';

async function until(isTrue: () => boolean) {
  while (!isTrue()) await new Promise((resolve) => setTimeout(resolve, 50));
}

const signedOutRoutes = new Set<RouteName>(['Register', 'CreateAccount', 'Forgot', 'ConfirmPassword']);

async function open(name: RouteName, username: string) {
  await until(() => navigationRef.isReady());
  await secrets.requestPermission.set('granted'); // nothing lies over the screen
  const isSignedOut = signedOutRoutes.has(name);
  if (isSignedOut && session.state().access_token) await signOut();
  if (!isSignedOut) await signInAs(username);
  await until(() => isSignedOut || session.state().user.user_id !== 0);
  const sample = routeSamples[name];
  const params = typeof sample === 'function' ? await sample() : sample;
  await until(() => !!navigationRef.getRootState()?.routeNames.includes(isSignedOut ? 'Login' : 'HomeStack'));
  (navigationRef.navigate as (name: string, params?: object) => void)(name, params);
  if (name !== 'ProfileBadge') stayHere();
  document.body.dataset.open = name; // what a journey waits for
}

/** The start leads somebody without badges to them, away from the screen that was asked for. */
function stayHere() {
  navigationRef.addListener('state', () => {
    const route = navigationRef.getCurrentRoute();
    if (route?.name === 'ProfileBadge' && route.params?.sourceFrom === 'Home') navigationRef.goBack();
  });
}

/** The app with one screen open in it, signed in as awa unless somebody is signed in: /dev/open/Profil?as=chloe */
export function OpenRoute({ name, username }: { name: RouteName; username: string }) {
  useEffect(() => {
    open(name, username).catch((error: unknown) => console.error(`${name} can't be opened:`, error));
  }, [name, username]);
  return <App />;
}

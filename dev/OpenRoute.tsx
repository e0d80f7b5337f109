import type { NavigationState } from '@react-navigation/native';
import { useEffect } from 'react';
import { App } from '@/app/App';
import { navigationRef } from '@/app/navigation/deepLinks';
import type { ScreenName } from '@/core/navigation/routes';
import { secrets } from '@/core/session/secrets';
import { session } from '@/core/session/session';
import { signOut } from '@/core/session/sessionLife';
import { routeSamples } from './routeSamples';
import { signInAs } from './signInAs';

async function until(isTrue: () => boolean) {
  while (!isTrue()) await new Promise((resolve) => setTimeout(resolve, 50));
}

const signedOutRoutes = new Set<ScreenName>(['Login', 'Register', 'CreateAccount', 'Forgot', 'ConfirmPassword']);

/** Where the app stood before the first screen of this session was opened. */
let atStart: NavigationState | undefined;

/** They are drawn behind the first frame. Until then the name of a screen that only they hold leads nowhere. */
const hasHiddenTabs = () =>
  !!navigationRef.getRootState()?.routes.find(({ name }) => name === 'HomeStack')?.state?.routeNames;

async function open(name: ScreenName, username: string) {
  await secrets.requestPermission.set('granted'); // nothing lies over the screen
  await until(() => navigationRef.isReady());
  const isSignedOut = signedOutRoutes.has(name);
  if (isSignedOut && session.state().access_token) await signOut();
  if (!isSignedOut) await signInAs(username);
  await until(() => isSignedOut || session.state().user.user_id !== 0);
  const sample = routeSamples[name];
  const params = typeof sample === 'function' ? await sample() : sample;
  await until(() => (isSignedOut ? !!navigationRef.getRootState()?.routeNames.includes('Login') : hasHiddenTabs()));
  atStart = isSignedOut ? undefined : (atStart ?? navigationRef.getRootState());
  if (atStart) navigationRef.resetRoot(atStart);
  // The agora tab is mounted only while it is in view: by the name of its first screen nobody would find it.
  const target = name === 'Agora' ? 'AgoraStack' : name;
  (navigationRef.navigate as (name: string, params?: object) => void)(target, params);
  if (name !== 'ProfileBadge') stayHere();
  tellWay();
  navigationRef.addListener('state', tellWay);
  document.body.dataset.open = name; // what a journey waits for
}

/** The start leads somebody without badges to them, away from the screen that was asked for. */
function stayHere() {
  navigationRef.addListener('state', () => {
    const route = navigationRef.getCurrentRoute();
    if (route?.name === 'ProfileBadge' && route.params?.sourceFrom === 'Home') navigationRef.goBack();
  });
}

/** The screens of the tab in view, the last one on top: for a journey that has to know where it is. */
function tellWay() {
  const tabs = navigationRef.getRootState();
  const screens = tabs?.routes[tabs.index]?.state?.routes ?? [];
  document.body.dataset.way = screens.map(({ name, params }) => `${name} ${JSON.stringify(params)}`).join('\n');
}

/** What a phone's back does unless the app listens to it. A browser's own button may leave the page. */
const goBack = () => navigationRef.canGoBack() && navigationRef.goBack();

/**
 * The app with one screen open in it, signed in as awa unless somebody is signed in: /dev/open/Profil?as=chloe
 * The window's event "open-route" puts the screen that its `detail` names in that one's place, without a new start.
 */
export function OpenRoute({ name, username }: { name: ScreenName; username: string }) {
  useEffect(() => {
    const show = (route: ScreenName) =>
      open(route, username).catch((error: unknown) => console.error(`${route} can't be opened:`, error));
    const showNext = (event: Event) => void show((event as CustomEvent<ScreenName>).detail);
    void show(name);
    window.addEventListener('open-route', showNext);
    window.addEventListener('go-back', goBack);
    return () => {
      window.removeEventListener('open-route', showNext);
      window.removeEventListener('go-back', goBack);
    };
  }, [name, username]);
  return <App />;
}

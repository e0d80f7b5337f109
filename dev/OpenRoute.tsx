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

async function waitUntil(isTrue: () => boolean) {
  while (!isTrue()) await new Promise((resolve) => setTimeout(resolve, 50));
}

const signedOutRoutes = new Set<ScreenName>(['Login', 'Register', 'CreateAccount', 'Forgot', 'ConfirmPassword']);

/** The navigation state before the first screen of this session was opened. */
let initialState: NavigationState | undefined;

/**
 * The hidden tabs mount after the first frame. Until then, navigating to a screen that only they contain does nothing.
 */
const hasHiddenTabs = () =>
  !!navigationRef.getRootState()?.routes.find(({ name }) => name === 'HomeStack')?.state?.routeNames;

async function open(name: ScreenName, username?: string) {
  await secrets.requestPermission.set('granted'); // or the page about permissions would cover the screen
  await waitUntil(() => navigationRef.isReady());
  const isSignedOut = signedOutRoutes.has(name);
  if (isSignedOut && session.state().access_token) await signOut();
  if (!isSignedOut) await signInAs(username);
  await waitUntil(() => isSignedOut || session.state().user.user_id !== 0);
  const sample = routeSamples[name];
  const params = typeof sample === 'function' ? await sample() : sample;
  await waitUntil(() => (isSignedOut ? !!navigationRef.getRootState()?.routeNames.includes('Login') : hasHiddenTabs()));
  initialState = isSignedOut ? undefined : (initialState ?? navigationRef.getRootState());
  if (initialState) navigationRef.resetRoot(initialState);
  // The agora tab is mounted only while it is visible, so its first screen can only be opened by the name of the tab.
  const target = name === 'Agora' ? 'AgoraStack' : name;
  (navigationRef.navigate as (name: string, params?: object) => void)(target, params);
  if (name !== 'ProfileBadge') leaveBadges();
  publishScreens();
  navigationRef.addListener('state', publishScreens);
  document.body.dataset.open = name; // the browser tests wait for this
}

/** Goes back if the app opens the badges, as it does at the start for a user who has none. */
function leaveBadges() {
  navigationRef.addListener('state', () => {
    const route = navigationRef.getCurrentRoute();
    if (route?.name === 'ProfileBadge' && route.params?.sourceFrom === 'Home') navigationRef.goBack();
  });
}

/** Writes the open screens of the current tab to the page, the top one last. The browser tests read them there. */
function publishScreens() {
  const tabs = navigationRef.getRootState();
  const screens = tabs?.routes[tabs.index]?.state?.routes ?? [];
  document.body.dataset.screens = screens.map(({ name, params }) => `${name} ${JSON.stringify(params)}`).join('\n');
}

/** The default action of a phone's back button. The browser's own button may leave the page. */
const goBack = () => navigationRef.canGoBack() && navigationRef.goBack();

/**
 * Opens one screen of the app: /dev/open/Profil?as=chloe. Signs in as awa by default, unless a user is signed in. The
 * window event "open-route" replaces the screen by the one in its `detail`, without a new start.
 */
export function OpenRoute({ name, username }: { name: ScreenName; username?: string }) {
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

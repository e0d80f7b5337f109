import { CommonActions, type NavigationState, type PartialState } from '@react-navigation/native';
import { screen } from '@testing-library/react-native/pure';
import { AppRegistry } from 'react-native';
import { navigationRef } from '@/app/navigation/deepLinks';
import { agoraScreens, homeScreens, inAllStacks, publicScreens } from '@/app/navigation/routeTable';
import type { RouteName, RouteParams } from '@/core/navigation/routes';
import { all, showsSomething } from './views';
import { draw, untilNetworkIdle, until } from './failOnConsoleErrors';

type AnyState = NavigationState | PartialState<NavigationState>;

const tabs = {
  HomeStack: homeScreens,
  PublicStack: publicScreens,
  OneToOneStack: inAllStacks,
  AgoraStack: agoraScreens,
};
export const tabOf = (name: RouteName) => Object.entries(tabs).find(([, screens]) => name in screens)?.[0];

const registerComponent = jest.spyOn(AppRegistry, 'registerComponent');

/** Loads `index.ts`, which starts the app. */
export const launch = () => void jest.requireActual('../../index');

let isDrawn = false;

/** Renders the registered app, again after a crash, and waits until the route `first` can be opened. */
export async function start(first: string) {
  if (!isDrawn || screen.container.children.length === 0) {
    const Root = registerComponent.mock.lastCall![1]();
    await draw(<Root />);
    isDrawn = true;
  }
  await until(
    `${first} can be opened`,
    () => navigationRef.isReady() && navigationRef.getRootState()?.routeNames.includes(first),
  );
}

/** Opens a screen as the only one of its tab, and returns its view. */
export async function open<Name extends RouteName>(name: Name, params: RouteParams[Name]) {
  const tab = tabOf(name);
  const route = { name, params };
  navigationRef.dispatch(CommonActions.reset({ routes: [tab ? { name: tab, state: { routes: [route] } } : route] }));
  await untilNetworkIdle();
  const shown = shownRoutes(navigationRef.getRootState());
  expect(shown.map((route) => route.name)).toContain(name);
  const isItsView = ({ screenId }: { screenId?: string }) =>
    shown.some((route) => route.name === name && route.key === screenId);
  await showsSomething(name, isItsView);
  return all(isItsView)[0]!;
}

/** The visible route of a navigator, and those of the navigators inside it: a tab and its screen. */
function shownRoutes(state: AnyState | undefined): AnyState['routes'][number][] {
  const route = state?.routes[state.index ?? 0];
  return route ? [route, ...shownRoutes(route.state)] : [];
}

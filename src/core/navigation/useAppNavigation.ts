import { useNavigation, useNavigationState, useRoute } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import type { RouteName, RouteParams, TabName } from './routes';

type Navigation = NativeStackNavigationProp<RouteParams>;

export type AppNavigation = Pick<
  Navigation,
  'navigate' | 'replace' | 'popTo' | 'goBack' | 'reset' | 'replaceParams'
> & {
  /**
   * Ignored while another screen is visible, since a second press during the transition would open the screen twice.
   */
  push: Navigation['push'];
  /** Like `replace`, but pushes if the current screen is the first of its stack, so that the user can go back to it. */
  replaceUnlessFirst: <Name extends RouteName>(name: Name, params: RouteParams[Name]) => void;
  /** Closes all screens and opens this tab. */
  resetTo: <Tab extends TabName>(tab: Tab, params?: RouteParams[Tab]) => void;
};

/** Whether the stack that has this route shows its first screen. The caller may be in tabs inside that screen. */
function isAtFirstScreen(navigation: Navigation | undefined, name: RouteName): boolean {
  if (!navigation) return true;
  const { type, routeNames, index } = navigation.getState();
  return type === 'stack' && routeNames.includes(name) ? index === 0 : isAtFirstScreen(navigation.getParent(), name);
}

/**
 * Opens other screens. `navigate` goes back to the screen if it is already open with the same record, and pushes a new
 * one otherwise. It switches tabs if only another tab has the screen. `push`, `replace` and `popTo` stay in the current
 * stack.
 */
export function useAppNavigation(): AppNavigation {
  const navigation = useNavigation<Navigation>();
  return {
    navigate: navigation.navigate,
    push: (...screen) => {
      if (navigation.isFocused()) navigation.push(...screen);
    },
    replace: navigation.replace,
    popTo: navigation.popTo,
    replaceUnlessFirst: (name, params) => {
      const screen = [name, params] as Parameters<Navigation['push']>;
      if (isAtFirstScreen(navigation, name)) navigation.push(...screen);
      else navigation.replace(...screen);
    },
    goBack: navigation.goBack,
    reset: navigation.reset,
    replaceParams: navigation.replaceParams,
    resetTo: (tab, params) => navigation.reset({ index: 0, routes: [{ name: tab, params }] as never }),
  };
}

/** Whether the calling screen is the first of its stack. */
export function useIsFirstScreen() {
  const { key } = useRoute();
  return useNavigationState((state) => state.routes[0]?.key === key);
}

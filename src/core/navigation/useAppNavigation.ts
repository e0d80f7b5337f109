import { useNavigation, useNavigationState, useRoute } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import type { RouteName, RouteParams, TabName } from './routes';

type Navigation = NativeStackNavigationProp<RouteParams>;

export type Move = Pick<Navigation, 'navigate' | 'replace' | 'popTo' | 'goBack' | 'reset' | 'replaceParams'> & {
  /** Only while the calling screen is in view: the second press on the way to another would open that one twice. */
  push: Navigation['push'];
  /** As `replace`, but a stack's first screen stays beneath: there would be no way back to it. */
  replaceUnlessFirst: <Name extends RouteName>(name: Name, params: RouteParams[Name]) => void;
  /** Every tab afresh, this one in view. */
  resetTo: <Tab extends TabName>(tab: Tab, params?: RouteParams[Tab]) => void;
};

/** Whether the stack that would open this name shows its first screen. The caller may stand in tabs within that one. */
function isAtFirstScreen(navigation: Navigation | undefined, name: RouteName): boolean {
  if (!navigation) return true;
  const { type, routeNames, index } = navigation.getState();
  return type === 'stack' && routeNames.includes(name) ? index === 0 : isAtFirstScreen(navigation.getParent(), name);
}

/**
 * How screens open each other. `navigate` goes back to the open screen of that name where it shows the same, else puts a
 * new one on top, and brings another tab into view where only that one holds the name; `push`, `replace` and
 * `popTo` stay in the calling stack.
 */
export function useAppNavigation(): Move {
  const navigation = useNavigation<Navigation>();
  return {
    navigate: navigation.navigate,
    push: (...screen) => {
      if (navigation.isFocused()) navigation.push(...screen);
    },
    replace: navigation.replace,
    popTo: navigation.popTo,
    replaceUnlessFirst: (name, params) => {
      const open = navigation[isAtFirstScreen(navigation, name) ? 'push' : 'replace'] as Move['replaceUnlessFirst'];
      open(name, params);
    },
    goBack: navigation.goBack,
    reset: navigation.reset,
    replaceParams: navigation.replaceParams,
    resetTo: (tab, params) => navigation.reset({ index: 0, routes: [{ name: tab, params }] as never }),
  };
}

/** Nothing lies beneath the calling screen in its stack. */
export function useIsFirstScreen() {
  const { key } = useRoute();
  return useNavigationState((state) => state.routes[0]?.key === key);
}

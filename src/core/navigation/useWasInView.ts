import { NavigationContext } from '@react-navigation/native';
import { use, useState, useSyncExternalStore } from 'react';

/** False in a tab that nobody has opened yet: its screen is drawn ahead, and need not be drawn as far as it scrolls. */
export function useWasInView(): boolean {
  const navigation = use(NavigationContext);
  const isInView = useSyncExternalStore(
    (tell) => navigation?.addListener('focus', tell) ?? (() => {}),
    () => navigation?.isFocused() ?? true,
  );
  const [wasInView, setInView] = useState(isInView);
  if (isInView && !wasInView) setInView(true);
  return wasInView;
}

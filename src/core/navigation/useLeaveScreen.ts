import { useFocusEffect, useNavigation, useNavigationState, useRoute } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { onBack } from '../ui/onBack';
import { useLatest } from '../ui/useLatest';
import { useAppNavigation } from './useAppNavigation';
import type { TabName } from './routes';
import { isFirstVisible, leaveScreen } from './leaveScreen';

/**
 * Returns a function that goes back, or opens the given tab if the screen is the first of its stack. With
 * `alwaysOpensTab` it never goes back. The system's back button does the same.
 */
export function useLeaveScreen(tab?: TabName, { alwaysOpensTab = false } = {}): () => void {
  const appNavigation = useAppNavigation();
  const navigation = useNavigation();
  const { key } = useRoute();
  const isFirst = useNavigationState(({ routes }) => isFirstVisible(routes, key));
  const opensTab = isFirst || alwaysOpensTab;
  const leave = () => leaveScreen(appNavigation, { opensTab, tab });

  // Subscribes only once: a new listener would be called before the listener of an open dialog.
  const latest = useLatest(leave);
  useFocusEffect(useCallback(() => (opensTab ? onBack(() => latest.current()) : undefined), [opensTab, latest]));
  useEffect(() => navigation.setOptions({ gestureEnabled: !opensTab }), [navigation, opensTab]);

  return leave;
}

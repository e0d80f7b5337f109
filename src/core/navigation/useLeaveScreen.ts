import { useFocusEffect, useNavigation, useNavigationState, useRoute } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { onBack } from '../ui/onBack';
import { useLatest } from '../ui/useLatest';
import { useAppNavigation } from './useAppNavigation';
import type { TabName } from './routes';
import { isFirstShown, leaveScreen } from './wayOut';

/**
 * Leaves the screen: for the one beneath it, or for the start of a tab where there is none, or none that is to be seen
 * again (`isOnly`). The system's back does alike.
 */
export function useLeaveScreen(tab?: TabName, isOnly = false): () => void {
  const move = useAppNavigation();
  const navigation = useNavigation();
  const { key } = useRoute();
  const isFirst = useNavigationState(({ routes }) => isFirstShown(routes, key)) || isOnly;
  const leave = () => leaveScreen(move, isFirst, tab);

  // The listener stays the same: one added anew would go before that of an open dialog.
  const latest = useLatest(leave);
  useFocusEffect(useCallback(() => (isFirst ? onBack(() => latest.current()) : undefined), [isFirst, latest]));
  useEffect(() => navigation.setOptions({ gestureEnabled: !isFirst }), [navigation, isFirst]);

  return leave;
}

import { useFocusEffect, useNavigation, useNavigationState, useRoute } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { useMove } from '@/core/navigation/move';
import { onBack } from '@/core/ui/onBack';
import { useLatest } from '@/core/ui/useLatest';

/** A link that starts the app puts a story's screen without a story beneath the one that it opens. */
const isBlank = ({ name, params }: { name: string; params?: object }) => name === 'StorySearch' && !params;

/** Leaves the screen: for the one beneath it, or for the Public tab where there is none. The system's back does alike. */
export function useWayBack(): () => void {
  const { goBack, resetTo } = useMove();
  const navigation = useNavigation();
  const { key } = useRoute();
  const isFirst = useNavigationState(({ routes }) => routes.find((route) => !isBlank(route))?.key === key);
  const leave = () => (isFirst ? resetTo('PublicStack') : goBack());

  // The listener stays the same: one added anew would go before that of an open dialog.
  const latest = useLatest(leave);
  useFocusEffect(useCallback(() => (isFirst ? onBack(() => latest.current()) : undefined), [isFirst, latest]));
  useEffect(() => navigation.setOptions({ gestureEnabled: !isFirst }), [navigation, isFirst]);

  return leave;
}

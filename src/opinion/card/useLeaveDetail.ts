import { useNavigation } from '@react-navigation/native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { isFirstVisible, leaveScreen } from '@/core/navigation/leaveScreen';

/** Closes the calling screen, but not the one below it if the user has already gone back. */
export function useLeaveDetail() {
  const navigation = useNavigation();
  const move = useAppNavigation();
  return () => {
    const stack = navigation.getState();
    if (stack && navigation.isFocused())
      leaveScreen(move, isFirstVisible(stack.routes, stack.routes[stack.index]!.key));
  };
}

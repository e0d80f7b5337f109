import { useNavigation } from '@react-navigation/native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { isFirstShown, leaveScreen } from '@/core/navigation/wayOut';

/** Closes the calling screen, but not the one below it if the user has already gone back. */
export function useLeaveDetail() {
  const navigation = useNavigation();
  const move = useAppNavigation();
  return () => {
    const stack = navigation.getState();
    if (stack && navigation.isFocused()) leaveScreen(move, isFirstShown(stack.routes, stack.routes[stack.index]!.key));
  };
}

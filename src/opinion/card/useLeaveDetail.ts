import { useNavigation } from '@react-navigation/native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { isFirstShown, leaveScreen } from '@/core/navigation/wayOut';

/** Leaves the calling screen, unless the user has left it meanwhile: the one beneath is never closed. */
export function useLeaveDetail() {
  const navigation = useNavigation();
  const move = useAppNavigation();
  return () => {
    const stack = navigation.getState();
    if (stack && navigation.isFocused()) leaveScreen(move, isFirstShown(stack.routes, stack.routes[stack.index]!.key));
  };
}

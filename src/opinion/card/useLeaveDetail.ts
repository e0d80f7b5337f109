import { useNavigation } from '@react-navigation/native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { isFirstVisible, leaveScreen } from '@/core/navigation/leaveScreen';

/** Closes the calling screen, but not the one below it if the user has already gone back. */
export function useLeaveDetail() {
  const screen = useNavigation();
  const navigation = useAppNavigation();
  return () => {
    const stack = screen.getState();
    if (!stack || !screen.isFocused()) return;
    const { key } = stack.routes[stack.index]!;
    leaveScreen(navigation, { opensTab: isFirstVisible(stack.routes, key) });
  };
}

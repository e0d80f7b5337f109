import { useNavigation, useRoute } from '@react-navigation/native';
import { useMove } from '@/core/navigation/move';
import { isFirstShown, leaveScreen } from '@/core/navigation/wayOut';

/** Leaves the calling screen, unless the user has left it meanwhile: the one beneath is never closed. */
export function useLeaveDetail() {
  const navigation = useNavigation();
  const { key } = useRoute();
  const move = useMove();
  return () => {
    if (navigation.isFocused()) leaveScreen(move, isFirstShown(navigation.getState()?.routes ?? [], key));
  };
}

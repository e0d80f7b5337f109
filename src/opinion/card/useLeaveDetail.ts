import { useNavigation } from '@react-navigation/native';
import { useMove } from '@/core/navigation/move';

/** Leaves the calling screen, unless the user has left it meanwhile: the one beneath is never closed. */
export function useLeaveDetail() {
  const navigation = useNavigation();
  const move = useMove();
  return () => {
    if (!navigation.isFocused()) return;
    if (navigation.getState()?.index) move.goBack();
    else move.resetTo('PublicStack');
  };
}

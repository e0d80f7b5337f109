import { createContext, use } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** True below a control that has left the room for the status bar already. */
export const TopInsetTaken = createContext(false);

export function useTopInset() {
  const { top } = useSafeAreaInsets();
  return use(TopInsetTaken) ? 0 : top;
}

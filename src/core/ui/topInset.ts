import { createContext, use } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** True inside a component that already has padding for the status bar. */
export const TopInsetTaken = createContext(false);

export function useTopInset() {
  const { top } = useSafeAreaInsets();
  return use(TopInsetTaken) ? 0 : top;
}

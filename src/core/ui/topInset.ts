import { createContext, use } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** True inside a component that already has padding for the status bar. */
export const HasTopInset = createContext(false);

export function useTopInset() {
  const { top } = useSafeAreaInsets();
  return use(HasTopInset) ? 0 : top;
}

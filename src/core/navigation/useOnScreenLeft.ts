import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';
import { useLatest } from '../ui/useLatest';

/**
 * Calls back when another screen or tab covers this one. An effect wouldn't do: hidden screens are frozen and run none.
 */
export function useOnScreenLeft(onLeft: () => void): void {
  const navigation = use(NavigationContext);
  const latest = useLatest(onLeft);
  useEffect(() => navigation?.addListener('blur', () => latest.current()), [navigation, latest]);
}

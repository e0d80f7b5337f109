import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';
import { useLatest } from '../ui/useLatest';

/**
 * Calls `onLeft` when another screen or tab covers this one. The cleanup of an effect can't do this: hidden screens
 * stay mounted, and are frozen.
 */
export function useOnScreenLeft(onLeft: () => void): void {
  const navigation = use(NavigationContext);
  const latest = useLatest(onLeft);
  useEffect(() => navigation?.addListener('blur', () => latest.current()), [navigation, latest]);
}

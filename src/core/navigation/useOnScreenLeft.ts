import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';
import { useLatest } from '../ui/useLatest';

/** Another screen or tab has come in front. It is told by a listener: a hidden screen is frozen and runs no effect. */
export function useOnScreenLeft(onLeft: () => void): void {
  const navigation = use(NavigationContext);
  const left = useLatest(onLeft);
  useEffect(() => navigation?.addListener('blur', () => left.current()), [navigation, left]);
}

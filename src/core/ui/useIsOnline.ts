import { useEffect, useState } from 'react';
import { onOnlineChange } from '@/platform/network';

export function useIsOnline(): boolean {
  const [isOnline, setOnline] = useState(true);
  useEffect(() => onOnlineChange(setOnline), []);
  return isOnline;
}

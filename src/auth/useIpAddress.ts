import { useEffect, useState } from 'react';
import { settings } from '@/platform/settings';
import { getUserIP } from './api';

/** Asked for once when the screen opens; until then, and without an answer, a placeholder. */
export function useIpAddress() {
  const [address, setAddress] = useState(settings.PLACEHOLDER_IP);
  useEffect(() => {
    const leaving = new AbortController();
    getUserIP(leaving.signal).then(setAddress, () => {});
    return () => leaving.abort();
  }, []);
  return address;
}

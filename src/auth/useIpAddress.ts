import { useEffect, useState } from 'react';
import { logBug } from '@/async/logBug';
import { settings } from '@/platform/settings';
import { getUserIP } from './api';

/**
 * The phone's public IP address, which `Login` and `CreateAccount` send to the back end. It is loaded once when the
 * screen opens. A placeholder until then, or if that fails.
 */
export function useIpAddress() {
  const [address, setAddress] = useState(settings.PLACEHOLDER_IP);
  useEffect(() => {
    const controller = new AbortController();
    getUserIP(controller.signal).then(setAddress, logBug);
    return () => controller.abort();
  }, []);
  return address;
}

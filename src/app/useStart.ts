import { useEffect, useState } from 'react';
import { onSessionEnded, restoreSession } from '@/core/session/sessionLife';
import { loadRemoteSettings } from './remoteSettings';
import { restInBackground } from './startup/every';

/** What happens once when the app starts. True once it is known who is signed in. */
export function useStart() {
  const [isSessionRestored, setSessionRestored] = useState(false);
  useEffect(() => {
    restInBackground();
    void restoreSession().finally(() => setSessionRestored(true));
    void loadRemoteSettings();
    return onSessionEnded(() => void loadRemoteSettings()); // a sign-out takes them too
  }, []);
  return isSessionRestored;
}

import { useEffect, useEffectEvent } from 'react';
import { useWebSocket } from '@/chat/WebSocketProvider';
import { every } from './every';
import { followConversations } from './followConversations';
import { followNotifications } from './followNotifications';
import { loadLists, updateLastActivitty, updateUserLocation } from './loadLists';
import { loadUser } from './loadUser';
import { useKeptStories } from './useKeptStories';
import { usePushRegistration } from './usePushRegistration';

/** What a signed-in app loads once and keeps asking for. Draws nothing, and all of it ends with it. */
export function StartUp() {
  const { connectionState } = useWebSocket();
  const isLive = useEffectEvent(() => connectionState === 'connected');

  useEffect(() => {
    const life = new AbortController();
    const { signal } = life;
    void loadUser(signal);
    loadLists(signal);
    every(15_000, () => updateLastActivitty(signal), signal);
    followNotifications(signal);
    followConversations(() => isLive(), signal);
    updateUserLocation(signal);
    return () => life.abort();
  }, []);

  useKeptStories();
  usePushRegistration();

  return null;
}

import { useEffect, useEffectEvent } from 'react';
import { useWebSocket } from '@/chat/WebSocketProvider';
import { appStore } from '@/core/store/appStore';
import { every } from './every';
import { followConversations } from './followConversations';
import { followNotifications } from './followNotifications';
import { loadLists, updateLastActivity, updateUserLocation } from './loadLists';
import { loadUser } from './loadUser';
import { useKeptStories } from './useKeptStories';
import { usePushRegistration } from './usePushRegistration';

/** What a signed-in app loads once and keeps asking for. Draws nothing, and all of it ends with it. */
export function StartUp() {
  const { newMessage, connectionState } = useWebSocket();
  const isLive = useEffectEvent(() => connectionState === 'connected');

  useEffect(() => {
    const life = new AbortController();
    const { signal } = life;
    void loadUser(signal);
    loadLists(signal);
    every(15_000, () => updateLastActivity(signal), signal);
    followNotifications(signal);
    followConversations(() => isLive(), signal);
    updateUserLocation(signal);
    return () => life.abort();
  }, []);

  useKeptStories();
  usePushRegistration();

  const messageId = newMessage?.chat_messages_id;
  useEffect(() => {
    if (messageId === undefined) return;
    const { one_to_one_messages: unread, dispatchOneToOne } = appStore.getState();
    dispatchOneToOne({ type: 'NUMBER_OF_ONE_TO_ONE_MESSAGES', payload: unread + 1 });
  }, [messageId]);

  return null;
}

import { type PropsWithChildren, useEffect } from 'react';
import { useStore } from 'zustand';
import { useSession } from '@/core/session/session';
import { fetchConversations } from './messages/conversations';
import { followLiveEvents } from './messages/following';
import { connection, connectToWebsocket } from './messages/liveChannel';

/** The live channel of the signed-in user. Its events are heard by `onLiveEvent`. */
export function WebSocketProvider({ children }: PropsWithChildren) {
  const user_id = useSession((state) => state.user.user_id);

  useEffect(() => {
    if (user_id === 0) return; // nobody knows yet whose channel it is
    let hasBroken = false;
    const ends = [
      connection.subscribe((state, before) => {
        hasBroken ||= before === 'connected';
        // What came meanwhile, such as while the app lay in the background, is told to nobody any more.
        if (state === 'connected' && hasBroken) void fetchConversations();
      }),
      followLiveEvents(),
      connectToWebsocket(user_id),
    ];
    return () => ends.forEach((end) => end());
  }, [user_id]);

  return children;
}

export const useWebSocket = () => ({ connectionState: useStore(connection) });

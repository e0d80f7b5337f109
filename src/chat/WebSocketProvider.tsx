import { type PropsWithChildren, useEffect } from 'react';
import { useStore } from 'zustand';
import { useSession } from '@/core/session/session';
import { useIsContentShown } from '@/core/ui/useIsContentShown';
import { followLiveEvents } from './messages/following';
import { connection, connectToWebsocket } from './messages/liveChannel';
import { refreshUnreadCounts } from './messages/unreadCounts';

/** Keeps the signed-in user's WebSocket channel open. Subscribe to its events with `onLiveEvent`. */
export function WebSocketProvider({ children }: PropsWithChildren) {
  const user_id = useSession((state) => state.user.user_id);
  const hasStarted = useIsContentShown();

  useEffect(() => {
    if (user_id === 0 || !hasStarted) return; // the user's id, which names the channel, is not loaded yet
    const unsubscribes = [
      connection.subscribe((state) => {
        // Events sent while the channel was disconnected, such as in the background, are lost.
        if (state === 'connected') void refreshUnreadCounts();
      }),
      followLiveEvents(),
      connectToWebsocket(user_id),
    ];
    return () => unsubscribes.forEach((unsubscribe) => unsubscribe());
  }, [user_id, hasStarted]);

  return children;
}

export const useWebSocket = () => ({ connectionState: useStore(connection) });

import { type PropsWithChildren, useEffect } from 'react';
import { useStore } from 'zustand';
import { useSession } from '@/core/session/session';
import { useIsPastFirstFrame } from '@/core/ui/useIsPastFirstFrame';
import { refreshUnreadCounts } from './messages/unreadCounts';
import { followLiveEvents } from './messages/following';
import { connection, connectToWebsocket } from './messages/liveChannel';

/** The live channel of the signed-in user. Its events are heard by `onLiveEvent`. */
export function WebSocketProvider({ children }: PropsWithChildren) {
  const user_id = useSession((state) => state.user.user_id);
  const hasStarted = useIsPastFirstFrame();

  useEffect(() => {
    if (user_id === 0 || !hasStarted) return; // nobody knows yet whose channel it is
    const ends = [
      connection.subscribe((state) => {
        // What came before, such as while the app lay in the background, is told to nobody any more.
        if (state === 'connected') void refreshUnreadCounts();
      }),
      followLiveEvents(),
      connectToWebsocket(user_id),
    ];
    return () => ends.forEach((end) => end());
  }, [user_id, hasStarted]);

  return children;
}

export const useWebSocket = () => ({ connectionState: useStore(connection) });

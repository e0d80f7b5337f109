import { useEffect, useEffectEvent } from 'react';
import { resumeMessages } from '@/chat/messages/sending';
import { useWebSocket } from '@/chat/WebSocketProvider';
import { resumeComments } from '@/comments/input/sendComment';
import { useSession } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { retryPictures } from '@/core/ui/Picture';
import { onOnlineChange } from '@/platform/network';
import { resumePictures } from '@/profile/picture/changePicture';
import { resumePublishing } from '@/publishing/resumePublishing';
import { resumeTopUps } from '@/wallet/topUp/resumeTopUps';
import { clearPendingLink } from '../navigation/deepLinks';
import { followChanges } from './followChanges';
import { followConversations } from './followConversations';
import { followNotifications } from './followNotifications';
import { loadLists, updateLastActivitty, updateUserLocation } from './loadLists';
import { runEvery } from './timers';
import { useStoredStories } from './useStoredStories';
import { usePushRegistration } from './usePushRegistration';
import { useSignedInUser } from './useSignedInUser';

/** Starts the first loads and the polling of a signed-in user. Renders nothing. All of it stops on unmount. */
export function StartUp() {
  const { connectionState } = useWebSocket();
  const isLive = useEffectEvent(() => connectionState === 'connected');

  const isSessionConfirmed = useSignedInUser();
  useEffect(() => {
    const controller = new AbortController();
    const { signal } = controller;
    loadLists(signal);
    runEvery(15_000, () => updateLastActivitty(signal), signal);
    followNotifications(signal);
    followChanges(signal);
    followConversations(() => isLive(), signal);
    updateUserLocation(signal);
    return () => controller.abort();
  }, []);

  const user_id = useSession((state) => state.user.user_id);
  useEffect(() => {
    if (!user_id) return; // the account's unsent data is restored only once the user is loaded
    resumeMessages();
    return onOnlineChange((isOnline) => {
      if (isOnline) {
        void resumeTopUps();
        retryPictures();
      }
      resumeComments(isOnline);
      resumePictures(isOnline);
    });
  }, [user_id]);
  useEffect(() => {
    if (user_id) return onOnlineChange((isOnline) => resumePublishing(isOnline, isSessionConfirmed));
  }, [user_id, isSessionConfirmed]);

  // The link's screen mounts as soon as the user is loaded.
  const link = useStored(storage.notificationDeeplink);
  useEffect(() => {
    if (user_id && link) clearPendingLink();
  }, [user_id, link]);

  useStoredStories();
  usePushRegistration();

  return null;
}

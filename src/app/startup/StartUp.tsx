import { useEffect, useEffectEvent } from 'react';
import { resumeMessages } from '@/chat/messages/sending';
import { useWebSocket } from '@/chat/WebSocketProvider';
import { useSession } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { retryPictures } from '@/core/ui/Picture';
import { onOnlineChange } from '@/platform/network';
import { resumePictures } from '@/profile/picture/changePicture';
import { resumeComments } from '@/comments/input/commentStore';
import { resumePublishing } from '@/publishing/resumePublishing';
import { resumeTopUps } from '@/wallet/topUp/resumeTopUps';
import { forgetLink } from '../navigation/deepLinks';
import { runEvery } from './timers';
import { followConversations } from './followConversations';
import { followNotifications } from './followNotifications';
import { loadLists, updateLastActivitty, updateUserLocation } from './loadLists';
import { useKeptStories } from './useKeptStories';
import { usePushRegistration } from './usePushRegistration';
import { useSignedInUser } from './useSignedInUser';

/** What a signed-in app loads once and keeps asking for. Draws nothing, and all of it ends with it. */
export function StartUp() {
  const { connectionState } = useWebSocket();
  const isLive = useEffectEvent(() => connectionState === 'connected');

  const isSessionKnown = useSignedInUser();
  useEffect(() => {
    const life = new AbortController();
    const { signal } = life;
    loadLists(signal);
    runEvery(15_000, () => updateLastActivitty(signal), signal);
    followNotifications(signal);
    followConversations(() => isLive(), signal);
    updateUserLocation(signal);
    return () => life.abort();
  }, []);

  const user_id = useSession((state) => state.user.user_id);
  useEffect(() => {
    if (!user_id) return; // not before: what was left open lies under its account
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
    if (user_id) return onOnlineChange((isOnline) => resumePublishing(isOnline, isSessionKnown));
  }, [user_id, isSessionKnown]);

  const link = useStored(storage.notificationDeeplink);
  useEffect(() => {
    if (user_id && link) forgetLink();
  }, [user_id, link]);

  useKeptStories();
  usePushRegistration();

  return null;
}

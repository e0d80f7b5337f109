import { useEffect } from 'react';
import { useSession } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { authorsWithStories } from '@/stories/tray/authorsWithStories';
import { useStories, useUserStories } from '@/stories/useStories';

/** Loads the stories and stores them. The rings around profile pictures read the stored stories. */
export function useStoredStories() {
  const user = useSession((state) => state.user);
  const { data: own } = useUserStories();
  const { data: tray } = useStories();

  useEffect(() => {
    const isUserLoaded = user.user_id !== 0;
    if (isUserLoaded) storage.userStories.set({ ...user, stories: own ?? [] });
  }, [user, own]);

  useEffect(() => {
    if (tray) storage.stories.set(authorsWithStories(tray));
  }, [tray]);
}

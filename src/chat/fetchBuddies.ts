import { useEffect } from 'react';
import { logBug } from '@/async/logBug';
import { loadBuddies } from '@/audience/loadRelations';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { useIsBlocked } from '@/core/people/blocked';
import type { FlatUserRow, MentionBuddy } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';

const asMentionBuddy = (buddy: FlatUserRow): MentionBuddy => ({
  id: buddy.user_id,
  user_id: buddy.user_id,
  name: buddy.user_username,
  prof_picture: buddy.prof_picture,
  user_name: buddy.user_name,
  user_surname: buddy.user_surname,
  user_username: buddy.user_username,
  user_civility: buddy.user_civility,
  user_verified: buddy.user_verified,
  user_match_value: buddy.user_match_value,
  user_badge_business: buddy.user_badge_business,
  user_badge_color: buddy.user_badge_color,
  user_badge_food: buddy.user_badge_food,
  user_badge_goal: buddy.user_badge_goal,
  user_badge_hobby: buddy.user_badge_hobby,
});

/** The answer may contain thousands of buddies, so it is not reloaded often. */
const FRESH_MS = 10 * 60_000;

/**
 * How old the buddies may be while the user chooses one: the other person may have accepted a buddy request or ended the
 * relation just now, which no live event reports.
 */
export const CHOICE_FRESH_MS = 10_000;

/** Stores all buddies for `useBuddies`. A change of a buddy relation invalidates the query. */
export const fetchBuddies = (staleTime = FRESH_MS) =>
  queryClient.fetchQuery({
    queryKey: audienceKeys.allBuddies(session.state().user.user_id),
    async queryFn({ signal }) {
      const buddies = await loadBuddies({ signal });
      storage.buddies.set(buddies.map(asMentionBuddy));
      return buddies.length; // the rows are in `storage.buddies`
    },
    staleTime,
    retry: false,
  });

/**
 * The buddies to whom the user can send something. The stored ones are shown at once, and reloaded if they are old.
 * `isChoosing`: the user sees them now. Blocked people stay buddies on the server, but can't receive anything.
 */
export function useBuddies(isChoosing = false): MentionBuddy[] {
  const isBlocked = useIsBlocked();
  const buddies = useStored(storage.buddies) ?? [];
  useEffect(() => void fetchBuddies(isChoosing ? CHOICE_FRESH_MS : FRESH_MS).catch(logBug), [isChoosing]);
  return buddies.filter((buddy) => !isBlocked(buddy.user_id ?? buddy.id));
}

import { api } from '@/core/api/api';
import { ApiFailure } from '@/core/api/call';
import { fromPageOne } from '@/core/api/pages';
import { retry } from '@/core/api/retry';
import { profileKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { refuseSession } from '@/core/session/sessionLife';
import { fetchOpinionProfile, fetchUserProfile } from '@/profile/api';
import { navigationRef } from '../navigation/deepLinks';

/** `call` tells no status of an answer that it can't read, yet a refused token is one whatever stands in the answer. */
async function isTokenRefused(failure: unknown) {
  if (!(failure instanceof ApiFailure)) return false;
  if (failure.kind !== 'unreadable') return failure.status === 401;
  return api('api/get-user', 'GET').then(
    ({ status }) => status === 401,
    () => false,
  );
}

async function fetchUser() {
  try {
    return await refreshUser();
  } catch (failure) {
    if (await isTokenRefused(failure)) await refuseSession();
    throw failure;
  }
}

/** The own profile is there before it is opened. */
async function prefetchProfile(user_id: number) {
  await queryClient.prefetchQuery({
    queryKey: profileKeys.userProfile(user_id),
    queryFn: () => fetchUserProfile(user_id),
  });
  await queryClient.prefetchInfiniteQuery({
    queryKey: profileKeys.opinionProfile(user_id),
    queryFn: ({ pageParam }) => fetchOpinionProfile(user_id, pageParam),
    ...fromPageOne,
  });
}

/** Learns who is signed in. Somebody without badges chooses them first; a token that is no longer taken signs out. */
export async function loadUser(signal: AbortSignal) {
  try {
    const { user_id } = await retry(fetchUser, { signal });
    await prefetchProfile(user_id);
  } catch {
    return; // the record of the last start stays in use
  }
  const { user } = session.state();
  if (signal.aborted || user.user_badge_goal) return;
  navigationRef.navigate('ProfileBadge', {
    user_id: user.user_id,
    user_name: user.user_name,
    user_surname: user.user_surname,
    user_username: user.user_username,
    user_badge_goal: user.user_badge_goal,
    user_badge_business: user.user_badge_business,
    user_badge_hobby: user.user_badge_hobby,
    user_badge_food: user.user_badge_food,
    user_badge_color: user.user_badge_color,
    sourceFrom: 'Home',
  });
}

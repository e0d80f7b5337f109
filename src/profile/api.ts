import { ApiFailure, call } from '@/core/api/call';
import { checked, isUser } from '@/core/api/checks';
import { pageResult } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import type { ProfileOpinionsAnswer, ProfileOpinionsPage } from '@/core/records/opinions';
import type { ProfileDetails, ProfileDetailsAnswer, ProfileRefusal } from '@/core/records/profile';
import { storage } from '@/core/storage/storage';

/** The details of a profile, or why it is not shown: both are what the cache keeps. */
export async function fetchUserProfile(user_id: number): Promise<ProfileDetails | ProfileRefusal> {
  storage.notificationDeeplink.set(''); // whatever a tapped push has opened is on screen by now
  try {
    const answer = await call<ProfileDetailsAnswer>(`api/profile/user-profile-details/${user_id}`);
    return checked(answer.user_profile_details, isUser);
  } catch (failure) {
    if (failure instanceof ApiFailure && failure.kind === 'refused') return failure.answer as ProfileRefusal;
    throw failure;
  }
}

export async function fetchOpinionProfile(user_id: number, page: number): Promise<ProfileOpinionsPage> {
  const path = `api/profile/user-profile-opinions/${user_id}?page=${page}`;
  const { opinions, pinned_opinion } = await call<ProfileOpinionsAnswer>(path);
  return { ...pageResult(opinions), pinned_opinion };
}

/** Whose username this is. The back end takes an id in its place too. */
export async function fetchUserId(user_username: string, signal?: AbortSignal): Promise<number> {
  storage.notificationDeeplink.set(''); // also where nobody is found: the link would open again at every start
  const path = `api/profile/user-profile-info/${segment(user_username)}`;
  const { user_profile_info } = await call<{ user_profile_info?: { user_id: number }[] }>(path, { signal });
  return checked(user_profile_info?.[0], isUser).user_id;
}

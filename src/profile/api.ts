import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { detailsOf, withAllRelations } from '@/audience/relationState';
import { isRefused } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { isOpinion, isUser, requireValid } from '@/core/api/checks';
import { pageResult, pagingOptions } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { profileKeys } from '@/core/cache/keys';
import { withBalanceUpdate } from '@/core/coins/balance';
import { parseNumber } from '@/core/format/numbers';
import type { OpinionRecord, ProfileOpinionsAnswer } from '@/core/records/opinions';
import type { PageResult } from '@/core/records/page';
import type { ProfileDetails, ProfileDetailsAnswer, ProfileRefusal } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';

/** Loads a profile. If the back end refuses to show it, the result is the reason, which is cached as well. */
export async function fetchUserProfile(
  user_id: number,
  signal?: AbortSignal,
): Promise<ProfileDetails | ProfileRefusal> {
  const isOwn = user_id === session.state().user.user_id;
  const load = () => call<ProfileDetailsAnswer>(`api/profile/user-profile-details/${user_id}`, { signal });
  try {
    const answer = await (isOwn ? withBalanceUpdate(load, (answer) => detailsOf(answer).user_wallet_balance) : load());
    const details = requireValid(detailsOf(answer), isUser);
    const likes = parseNumber(details.sond_soutiens_count);
    if (isOwn && Number.isFinite(likes)) storage.userLikes.set(likes);
    return { ...withAllRelations(details), profile: details.profile ?? {} };
  } catch (failure) {
    if (!isRefused(failure)) throw failure;
    const { type } = failure.answer as Partial<ProfileRefusal>;
    return { success: false, type: type ?? '' }; // without other fields, which could look like a profile
  }
}

export const userProfileQuery = (user_id: number) =>
  queryOptions({
    queryKey: profileKeys.userProfile(user_id),
    queryFn: ({ signal }) => fetchUserProfile(user_id, signal),
  });

/** Loads one page of a user's opinions. The pinned opinion comes first on page 1, whatever its date. */
export async function fetchOpinionProfile(
  user_id: number,
  page: number,
  signal?: AbortSignal,
): Promise<PageResult<OpinionRecord>> {
  const path = `api/profile/user-profile-opinions/${user_id}?page=${page}`;
  const { opinions, pinned_opinion } = await call<ProfileOpinionsAnswer>(path, {
    signal,
    withoutSuccessFlag: true,
  }).catch(
    // If the answer contains opinions, they are shown even with `success: false`.
    (failure: unknown) => {
      const answer = isRefused(failure) && (failure.answer as ProfileOpinionsAnswer);
      if (!answer || !answer.opinions) throw failure;
      return answer;
    },
  );
  const loaded = pageResult(opinions, isOpinion);
  if (!pinned_opinion || !isOpinion(pinned_opinion)) return loaded;
  const others = loaded.data.filter(({ sond_pinned }) => !sond_pinned);
  return { ...loaded, data: page === 1 ? [pinned_opinion, ...others] : others };
}

export const profileOpinionsQuery = (user_id: number) =>
  infiniteQueryOptions({
    queryKey: profileKeys.opinionProfile(user_id),
    queryFn: ({ pageParam, signal }) => fetchOpinionProfile(user_id, pageParam, signal),
    ...pagingOptions,
  });

/** Finds the user with this username. The back end also accepts an id in its place. */
export async function fetchUserId(user_username: string, signal?: AbortSignal): Promise<number> {
  const path = `api/profile/user-profile-info/${segment(user_username)}`;
  const { user_profile_info } = await call<{ user_profile_info?: { user_id: number }[] }>(path, { signal });
  return requireValid(user_profile_info?.[0], isUser).user_id;
}

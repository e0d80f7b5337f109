import { useNavigation } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { logBug } from '@/async/logBug';
import { updateRelationsEverywhere } from '@/audience/relations';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import { getUserBalance } from '@/core/coins/balance';
import { useOpinionList } from '@/opinion/feeds/useOpinionList';
import { fetchOpinionProfile, profileOpinionsQuery, userProfileQuery } from '../api';

/** Loads the viewer's own balance, which pays for gifts to the user. After a failure the stored balance stays. */
const loadBalance = () => getUserBalance().catch(logBug);

/** A user's record and opinions. The record is reloaded each time the screen gets the focus. */
export function useProfile(user_id: number) {
  const navigation = useNavigation();
  const details = useQuery(userProfileQuery(user_id));
  const { queryKey } = profileOpinionsQuery(user_id);
  const opinions = useOpinionList(queryKey, (page, signal) => fetchOpinionProfile(user_id, page, signal));

  const { data: profile, isFetchedAfterMount, isSuccess, refetch } = details;
  const isCurrent = isFetchedAfterMount && isSuccess; // a cached profile may be older than the other records
  useEffect(() => {
    const isVisible = profile && 'user_id' in profile; // the refusal for a blocked account has no id
    if (isCurrent && isVisible) updateRelationsEverywhere(profile);
  }, [isCurrent, profile]);
  useEffect(() => {
    const reload = () => void Promise.all([refetch({ cancelRefetch: false }), loadBalance()]);
    return navigation.addListener('focus', reload);
  }, [navigation, refetch]);
  useEffect(() => () => keepFirstPage(user_id), [user_id]);

  /** Reloads only the first page, since the list may contain a hundred pages. */
  async function reloadFirstPage() {
    await queryClient.cancelQueries({ queryKey }); // otherwise the fetch would join a running load of a further page
    await queryClient.fetchInfiniteQuery({ ...profileOpinionsQuery(user_id), pages: 1 });
  }

  /** The spinner shows until the list is loaded, without waiting for the record. */
  function refresh() {
    void refetch();
    void loadBalance();
    return reloadFirstPage().catch(logBug); // the list shows the failure
  }

  return { details, opinions, refresh };
}

/** Drops the further pages when the screen closes. Otherwise the next visit would reload all of them. */
function keepFirstPage(user_id: number) {
  const { queryKey } = profileOpinionsQuery(user_id);
  const isShownElsewhere = queryClient.getQueryCache().find({ queryKey })?.isActive();
  if (isShownElsewhere) return;
  updateCacheEntry(queryKey, ({ pages, pageParams }) => ({
    pages: pages.slice(0, 1),
    pageParams: pageParams.slice(0, 1),
  }));
}

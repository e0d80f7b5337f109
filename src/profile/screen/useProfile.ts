import { useNavigation } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import { getUserBalance } from '@/core/coins/balance';
import { useOpinionList } from '@/opinion/feeds/useOpinionList';
import { fetchOpinionProfile, profileOpinionsQuery, userProfileQuery } from '../api';

const loadBalance = () => getUserBalance().catch(() => {}); // the last one known stays

/** The record and the opinions of a user. Whatever was done elsewhere shows when the screen is come back to. */
export function useProfile(user_id: number) {
  const navigation = useNavigation();
  const details = useQuery(userProfileQuery(user_id));
  const { queryKey } = profileOpinionsQuery(user_id);
  const opinions = useOpinionList(queryKey, (page, signal) => fetchOpinionProfile(user_id, page, signal));

  const { refetch } = details;
  useEffect(() => {
    const reload = () => void Promise.all([refetch({ cancelRefetch: false }), loadBalance()]);
    return navigation.addListener('focus', reload);
  }, [navigation, refetch]);
  useEffect(() => () => keepFirstPage(user_id), [user_id]);

  /** A pull asks for the first page alone: the list may hold a hundred. */
  async function startOver() {
    await queryClient.cancelQueries({ queryKey }); // a further page on its way would be taken for the answer
    await queryClient.fetchInfiniteQuery({ ...profileOpinionsQuery(user_id), pages: 1 });
  }

  /** The spinner follows the list alone. */
  function refresh() {
    void refetch();
    void loadBalance();
    return startOver().catch(() => {}); // the list shows it
  }

  return { details, opinions, refresh };
}

/** A profile that is opened again loads what it shows, not all that was scrolled through the last time. */
function keepFirstPage(user_id: number) {
  const { queryKey } = profileOpinionsQuery(user_id);
  const isShownElsewhere = queryClient.getQueryCache().find({ queryKey })?.isActive();
  if (isShownElsewhere) return;
  updateCacheEntry(queryKey, ({ pages, pageParams }) => ({
    pages: pages.slice(0, 1),
    pageParams: pageParams.slice(0, 1),
  }));
}

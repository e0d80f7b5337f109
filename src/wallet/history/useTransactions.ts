import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useInfiniteQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { hasBadStatus, hitFullTimeout, isUnanswered } from '@/core/api/ApiFailure';
import { pagingOptions } from '@/core/api/pages';
import { walletKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import { useLatest } from '@/core/ui/useLatest';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { fetchTransactions } from '../api';
import { resumeTopUps } from '../topUp/resumeTopUps';

/** The history of one wallet screen, from its first page each time the screen comes into view. */
export function useTransactions() {
  const navigation = useNavigation();
  const { key, params } = useRoute<RouteProp<RouteParams, 'ProfileBalance'>>();
  const isAfterTopUp = useLatest(!!params?.isAfterTopUp);
  const { goBack } = useAppNavigation();
  const queryKey = [...walletKeys.history, key];

  function close() {
    if (!navigation.isFocused()) return;
    showAlert(
      text('opinion:sorry'),
      inLanguage('Ce service est momentanément indisponible.', 'This service is currently unavailable.'),
    );
    goBack();
  }

  const query = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam, signal }) =>
      fetchTransactions(pageParam, signal).catch((failure: unknown) => {
        // After a top-up, closing would hide its success.
        if (hasBadStatus(failure) && !isAfterTopUp.current) close();
        throw failure;
      }),
    ...pagingOptions,
    retry: (failures, failure) => failures < 3 && isUnanswered(failure) && !hitFullTimeout(failure),
    gcTime: 0,
  });

  /** Calls off a further page that is on its way. */
  const startOver = () => queryClient.resetQueries({ queryKey });

  useEffect(() => {
    const ownKey = { queryKey: [...walletKeys.history, key] };
    void resumeTopUps();
    // By a listener: a hidden screen is frozen and runs no effect.
    const stopListening = navigation.addListener('focus', () => {
      const { status } = queryClient.getQueryState(ownKey.queryKey) ?? {};
      if (status === 'pending') return; // its first page is on the way
      void resumeTopUps();
      void queryClient.resetQueries(ownKey);
    });
    // A card is paid in the browser, while the app waits behind it.
    const comingBack = AppState.addEventListener('change', (state) => {
      if (state === 'active' && navigation.isFocused()) void queryClient.invalidateQueries(ownKey);
    });
    return () => {
      stopListening();
      comingBack.remove();
    };
  }, [navigation, key]);

  return { query, startOver };
}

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

/** The history of one wallet screen. It restarts at the first page whenever the screen is focused. */
export function useTransactions() {
  const navigation = useNavigation();
  const { key, params } = useRoute<RouteProp<RouteParams, 'ProfileBalance'>>();
  const isAfterTopUp = useLatest(!!params?.isAfterTopUp);
  const { goBack } = useAppNavigation();
  const queryKey = [...walletKeys.history, key];

  function closeWallet() {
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
        // After a top-up the screen stays open: it shows that the top-up has succeeded.
        if (hasBadStatus(failure) && !isAfterTopUp.current) closeWallet();
        throw failure;
      }),
    ...pagingOptions,
    retry: (failures, failure) => failures < 3 && isUnanswered(failure) && !hitFullTimeout(failure),
    gcTime: 0,
  });

  /** Reloads the history from the first page. Aborts a running load of the next page. */
  const startOver = () => queryClient.resetQueries({ queryKey });

  useEffect(() => {
    const history = { queryKey: [...walletKeys.history, key] };
    void resumeTopUps();
    // A listener, since a hidden screen is frozen and runs no effects.
    const stopListening = navigation.addListener('focus', () => {
      const { status } = queryClient.getQueryState(history.queryKey) ?? {};
      if (status === 'pending') return; // the first page is loading
      void resumeTopUps();
      void queryClient.resetQueries(history);
    });
    // The user pays by card in the browser, then returns to the app.
    const appState = AppState.addEventListener('change', (state) => {
      if (state === 'active' && navigation.isFocused()) void queryClient.invalidateQueries(history);
    });
    return () => {
      stopListening();
      appState.remove();
    };
  }, [navigation, key]);

  return { query, startOver };
}

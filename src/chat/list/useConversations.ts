import { useFocusEffect } from '@react-navigation/native';
import { useMutation } from '@tanstack/react-query';
import { useCallback, useState } from 'react';
import { isOffline } from '@/core/api/ApiFailure';
import { pause, retry } from '@/core/api/retry';
import { uniquePeople } from '@/core/records/uniqueBy';
import { useOneToOneReducer } from '@/core/store/sliceHooks';
import { fetchOneToOneConversation, loadMoreConversations } from '../fetchOneToOneConversation';

const OFFLINE_PAUSE_MS = 1500;

/** Waits for the network for as long as it takes. */
async function loadFirstPage(signal: AbortSignal): Promise<void> {
  for (;;) {
    try {
      return await fetchOneToOneConversation({ refresh: true, signal });
    } catch (failure) {
      if (!isOffline(failure)) throw failure;
      await pause(OFFLINE_PAUSE_MS, signal);
    }
  }
}

/** The conversations kept on the phone, loaded anew whenever the screen comes into view. */
export function useConversations() {
  const { conversations, hasMore } = useOneToOneReducer().state;
  const [firstPage, setFirstPage] = useState<'loading' | 'loaded' | 'failed'>('loading');
  const more = useMutation({ mutationFn: () => retry(loadMoreConversations) });

  useFocusEffect(
    useCallback(() => {
      const inView = new AbortController();
      loadFirstPage(inView.signal).then(
        () => setFirstPage('loaded'),
        () => inView.signal.aborted || setFirstPage('failed'),
      );
      return () => inView.abort();
    }, []),
  );

  return {
    // Pages shift between two loads: a partner keeps the first place.
    conversations: uniquePeople(conversations),
    firstPage,
    nextPage: more.isPending ? 'loading' : more.isError && hasMore ? 'failed' : null,
    reload() {
      if (more.isError) more.reset();
      return fetchOneToOneConversation({ refresh: true }).then(
        () => setFirstPage('loaded'),
        () => setFirstPage('failed'),
      );
    },
    loadMore() {
      if (hasMore && conversations.length > 0 && !more.isPending) more.mutate();
    },
  } as const;
}

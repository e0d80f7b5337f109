import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useLatestRequest } from '@/auth/useLatestRequest';
import type { RouteParams } from '@/core/navigation/routes';
import type { PageAdminCandidate } from '@/core/records/search';
import { column } from '@/core/theme/size';
import { EmptyState } from '@/core/ui/EmptyState';
import { withErrorBoundary } from '@/core/ui/ErrorBoundary';
import { Screen } from '@/core/ui/Screen';
import { SearchBar } from '@/core/ui/SearchBar';
import { Separator } from '@/core/ui/Separator';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { useText } from '@/i18n/i18n';
import { searchCandidates } from '../api';
import { AdminCard } from './AdminCard';

const keyOf = ({ user_id }: PageAdminCandidate) => String(user_id);

/** Searches people and invites them to administer a page. */
export function AddAdminPage() {
  const text = useText();
  const page_id = useRoute<RouteProp<RouteParams, 'AddAdminPage'>>().params.user_id; // a page is a user too
  return (
    <Screen title={text('profilParam:inviteAnAdministrator')}>
      <Candidates key={page_id} page_id={page_id} />
    </Screen>
  );
}

function Candidates({ page_id }: { page_id: number }) {
  const text = useText();
  const { running, attempt } = useLatestRequest();
  const [found, setFound] = useState<PageAdminCandidate[]>([]);
  const [invited, setInvited] = useState<number[]>([]);

  function handleSearch(search: string) {
    if (!search) return;
    void attempt(
      'search',
      async (signal) => setFound(await searchCandidates(page_id, search, signal)),
      showDefaultFailure,
    );
  }

  return (
    <>
      <SearchBar placeholder={text('profilParam:search')} isSearching={running !== null} onSearch={handleSearch} />
      <FlatList
        data={found}
        keyExtractor={keyOf}
        renderItem={withErrorBoundary(({ item }) => (
          <AdminCard
            page_id={page_id}
            user={item}
            wasInvited={invited.includes(item.user_id)}
            onInvited={() => setInvited((before) => [...before, item.user_id])}
          />
        ))}
        ItemSeparatorComponent={Separator}
        ListEmptyComponent={<EmptyState icon={{ name: 'user' }} text={text('profilParam:noUserFound')} />}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.list}
      />
    </>
  );
}

const styles = StyleSheet.create({ list: { ...column, flexGrow: 1 } });

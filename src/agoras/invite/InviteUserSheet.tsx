import { keepPreviousData, useInfiniteQuery } from '@tanstack/react-query';
import { useId, useState } from 'react';
import { StyleSheet } from 'react-native';
import { pagingOptions } from '@/core/api/pages';
import { searchKeys } from '@/core/cache/keys';
import type { AgoraRecord } from '@/core/records/agoras';
import type { UserRow } from '@/core/records/profile';
import { EmptyState } from '@/core/ui/EmptyState';
import { PagedList } from '@/core/ui/PagedList';
import { SearchBar } from '@/core/ui/SearchBar';
import { Sheet } from '@/core/ui/Sheet';
import { SheetList } from '@/core/ui/SheetList';
import { useRevertFailedSearch } from '@/core/ui/useRevertFailedSearch';
import { useInLanguage, useText } from '@/i18n/i18n';
import { searchPeople } from '@/search/api';
import { InviteUser } from './InviteUser';

type Props = { agora: AgoraRecord; open: boolean; onClose: () => void };

const idOf = ({ user_id }: UserRow) => user_id;

/** The previous results stay until the new ones are loaded. For 5 minutes, a repeated search shows its old results. */
function useSearchResults(searched: string) {
  const formKey = searchKeys.form(useId());
  return useInfiniteQuery({
    queryKey: [...formKey, searched],
    queryFn: ({ pageParam, signal }) => searchPeople(searched, pageParam, signal),
    ...pagingOptions,
    enabled: searched !== '',
    placeholderData: keepPreviousData,
    gcTime: 5 * 60_000,
    staleTime: Infinity,
    retry: false,
  });
}

/** Searches people and invites them. Keeps the text and the results when it is closed and opened again. */
export function InviteUserSheet({ agora, open, onClose }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const [typed, setTyped] = useState('');
  const [searched, setSearched] = useState('');
  const [invited, setInvited] = useState<number[]>([]);
  const query = useSearchResults(searched);
  useRevertFailedSearch(query, searched, setSearched);

  function startSearch(search: string) {
    if (!search) return;
    if (search === searched) void query.refetch();
    else setSearched(search);
  }

  return (
    <Sheet open={open} onClose={onClose} label={text('detailAgora:inviteUser')} height={0.9}>
      <SearchBar
        isInSheet
        placeholder={text('inviteUserAgora:inviteUser')}
        initialText={typed}
        onChangeText={setTyped}
        isSearching={query.isRefetching}
        onSearch={startSearch}
      />
      {searched !== '' && (
        <PagedList
          key={searched}
          List={SheetList}
          query={query}
          idOf={idOf}
          renderItem={({ item }) => (
            <InviteUser
              agora={agora}
              user={item}
              wasInvited={invited.includes(item.user_id)}
              onInvited={() => setInvited((before) => [...before, item.user_id])}
              onClose={onClose}
            />
          )}
          onEndReachedThreshold={1}
          empty={<EmptyState icon={{ name: 'search' }} text={inLanguage('Aucun résultat', 'No result')} />}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.rows}
        />
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({ rows: { paddingBottom: 100 } });

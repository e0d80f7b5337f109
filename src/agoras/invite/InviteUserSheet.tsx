import { useInfiniteQuery } from '@tanstack/react-query';
import { useId, useState } from 'react';
import { StyleSheet } from 'react-native';
import { fromPageOne } from '@/core/api/pages';
import { searchKeys } from '@/core/cache/keys';
import type { AgoraRecord } from '@/core/records/agoras';
import type { UserRow } from '@/core/records/profile';
import { EmptyState } from '@/core/ui/EmptyState';
import { PagedList } from '@/core/ui/PagedList';
import { SearchBar } from '@/core/ui/SearchBar';
import { Sheet } from '@/core/ui/Sheet';
import { SheetList } from '@/core/ui/SheetList';
import { useInLanguage, useText } from '@/i18n/i18n';
import { searchPeople } from '@/search/api';
import { InviteUser } from './InviteUser';

type Props = { agora: AgoraRecord; open: boolean; onClose: () => void };

const idOf = ({ user_id }: UserRow) => user_id;

/** The people found for one text; none of another text's pages ever joins them. */
function useFound(searched: string) {
  const form = searchKeys.form(useId());
  return useInfiniteQuery({
    queryKey: [...form, searched],
    queryFn: ({ pageParam, signal }) => searchPeople(searched, pageParam, signal),
    ...fromPageOne,
    enabled: searched !== '',
    gcTime: 0,
    staleTime: Infinity,
    retry: false,
  });
}

/** Finds people and invites them. Closed and opened again, it still shows whom it has found. */
export function InviteUserSheet({ agora, open, onClose }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const [searched, setSearched] = useState('');
  const [invited, setInvited] = useState<number[]>([]);
  const query = useFound(searched);

  function find(search: string) {
    if (search && search === searched) void query.refetch();
    else if (search) setSearched(search);
  }

  return (
    <Sheet open={open} onClose={onClose} label={text('detailAgora:inviteUser')} height={0.9}>
      <SearchBar
        isInSheet
        placeholder={text('inviteUserAgora:inviteUser')}
        initialText={searched}
        isSearching={query.isRefetching}
        onSearch={find}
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

import { useInfiniteQuery } from '@tanstack/react-query';
import { useId, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { fromPageOne } from '@/core/api/pages';
import { searchKeys } from '@/core/cache/keys';
import type { AgoraRecord } from '@/core/records/agoras';
import type { UserRow } from '@/core/records/profile';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { EmptyState } from '@/core/ui/EmptyState';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { IconButton } from '@/core/ui/IconButton';
import { PagedList } from '@/core/ui/PagedList';
import { Sheet } from '@/core/ui/Sheet';
import { SheetList } from '@/core/ui/SheetList';
import { Spinner } from '@/core/ui/Spinner';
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
  const { accent } = useTheme();
  const [typed, setTyped] = useState('');
  const [searched, setSearched] = useState('');
  const [invited, setInvited] = useState<number[]>([]);
  const query = useFound(searched);

  function searchUser() {
    const search = typed.trim();
    if (!search) return;
    Keyboard.dismiss();
    if (search === searched) void query.refetch();
    else setSearched(search);
  }

  return (
    <Sheet open={open} onClose={onClose} label={text('detailAgora:inviteUser')} height={0.9}>
      <View style={styles.bar}>
        <FormTextInput
          placeholder={text('inviteUserAgora:inviteUser')}
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={searchUser}
          returnKeyType="search"
          autoCorrect={false}
          containerStyle={styles.field}
          textInputViewStyle={styles.round}
          separatorStyle={styles.noGap}
        >
          {query.isRefetching && <Spinner style={styles.spinner} />}
        </FormTextInput>
        <IconButton
          name="search"
          size={22}
          color={accent}
          label={inLanguage('Rechercher', 'Search')}
          onPress={searchUser}
        />
      </View>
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

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: space.overlayEdge },
  field: { flex: 1 },
  round: { borderRadius: radius.round },
  noGap: { height: 0 },
  spinner: { marginRight: space.m },
  rows: { paddingBottom: 100 },
});

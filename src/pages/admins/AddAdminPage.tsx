import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { FlatList, Keyboard, StyleSheet, View } from 'react-native';
import { useAttempt } from '@/auth/useAttempt';
import type { RouteParams } from '@/core/navigation/routes';
import type { PageAdminCandidate } from '@/core/records/search';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { EmptyState } from '@/core/ui/EmptyState';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { guarded } from '@/core/ui/GuardedRow';
import { IconButton } from '@/core/ui/IconButton';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { tellFailure } from '@/core/ui/showFailure';
import { Spinner } from '@/core/ui/Spinner';
import { useInLanguage, useText } from '@/i18n/i18n';
import { searchCandidates } from '../api';
import { AdminCard } from './AdminCard';

const keyOf = ({ user_id }: PageAdminCandidate) => String(user_id);

export function AddAdminPage() {
  const text = useText();
  const page_id = useRoute<RouteProp<RouteParams, 'AddAdminPage'>>().params.user_id;
  return (
    <Screen title={text('profilParam:inviteAnAdministrator')}>
      <Candidates key={page_id} page_id={page_id} />
    </Screen>
  );
}

function Candidates({ page_id }: { page_id: number }) {
  const text = useText();
  const { running, attempt } = useAttempt();
  const [found, setFound] = useState<PageAdminCandidate[]>([]);
  const [invited, setInvited] = useState<number[]>([]);

  function handleSearch(search: string) {
    if (!search.trim()) return;
    Keyboard.dismiss();
    void attempt('search', async (signal) => setFound(await searchCandidates(page_id, search, signal)), tellFailure);
  }

  return (
    <>
      <SearchBar isSearching={running !== null} onSearch={handleSearch} />
      <FlatList
        data={found}
        keyExtractor={keyOf}
        renderItem={guarded(({ item }) => (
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

function SearchBar({ isSearching, onSearch }: { isSearching: boolean; onSearch: (search: string) => void }) {
  const text = useText();
  const inLanguage = useInLanguage();
  const [search, setSearch] = useState('');
  return (
    <View style={styles.bar}>
      <FormTextInput
        placeholder={text('profilParam:search')}
        value={search}
        onChangeText={setSearch}
        returnKeyType="search"
        autoCorrect={false}
        containerStyle={styles.field}
        textInputViewStyle={styles.round}
        separatorStyle={styles.noGap}
      >
        {isSearching && <Spinner style={styles.spinner} />}
      </FormTextInput>
      <IconButton
        name="search"
        size={18}
        color={color.white}
        label={inLanguage('Rechercher', 'Search')}
        onPress={() => onSearch(search)}
        style={[styles.round, styles.magnifier]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.m,
  },
  field: { flex: 1 },
  round: { borderRadius: radius.round },
  noGap: { height: 0 },
  spinner: { marginRight: space.m },
  magnifier: { backgroundColor: color.primary },
  list: { flexGrow: 1 },
});

import { StyleSheet } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { BuddySuggestion } from '@/core/records/audience';
import { color } from '@/core/theme/color';
import { column, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FailedState } from '@/core/ui/FailedState';
import { FlatListWithButtons } from '@/core/ui/FlatListWithButtons';
import { IconButton } from '@/core/ui/IconButton';
import { Loading } from '@/core/ui/Loading';
import { Screen } from '@/core/ui/Screen';
import { useRefreshByUser } from '@/core/ui/useRefreshByUser';
import { useInLanguage, useText } from '@/i18n/i18n';
import { useMatchingPeople } from './matchingPeople';
import { NoSuggestions } from './NoSuggestions';
import { idOfPerson, RenderItem } from './RenderItem';

/** `RenderItem` is the card of one person. */
const renderItem = ({ item }: { item: BuddySuggestion }) => <RenderItem item={item} style={styles.card} />;

/** All people who match the viewer, in two columns. */
export function PeopleWhoMatchYou() {
  const text = useText();
  const inLanguage = useInLanguage();
  const navigation = useAppNavigation();
  const { accent } = useTheme();
  const { people, isError, refetch } = useMatchingPeople();
  const { refreshControl } = useRefreshByUser(refetch);
  const magnifier = (
    <IconButton
      name="search"
      color={accent}
      label={inLanguage('Rechercher par badges', 'Search by badges')}
      onPress={() => navigation.navigate('SearchBadge')}
    />
  );
  return (
    <Screen title={text('profil:peopleWhoMatchYou')} right={magnifier}>
      {people ? (
        <FlatListWithButtons
          rows={people}
          idOf={idOfPerson}
          numColumns={2}
          renderItem={renderItem}
          initialNumToRender={3}
          showsVerticalScrollIndicator={false}
          refreshControl={refreshControl}
          ListEmptyComponent={NoSuggestions}
          columnWrapperStyle={styles.row}
          contentContainerStyle={styles.grid}
        />
      ) : isError ? (
        <FailedState onRetry={() => void refetch()} />
      ) : (
        <Loading text={text('opinion:loading')} />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  grid: { ...column, flexGrow: 1, gap: wp(10), padding: wp(6) },
  row: { justifyContent: 'space-between' },
  card: { width: '49.2%', borderWidth: 0.5, borderColor: color.secondary },
});

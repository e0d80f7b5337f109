import { type RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import type { RouteParams } from '@/core/navigation/routes';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { space, MIN_TOUCH_SIZE, textStyles } from '@/core/theme/size';
import { useIsTextLarge } from '@/core/theme/textScale';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Return } from '@/core/ui/Return';
import { Screen } from '@/core/ui/Screen';
import { Text } from '@/core/ui/Text';
import { ThemedTopBar } from '@/core/ui/ThemedTopBar';
import { useText } from '@/i18n/i18n';
import { SearchBox } from './SearchBox';
import { SearchStack } from './SearchStack';
import { useSearch } from './useSearch';

export function Search() {
  const { params } = useRoute<RouteProp<RouteParams, 'Search'>>();
  const text = useText();
  const { accent } = useTheme();
  const { goBack } = useAppNavigation();
  const search = useSearch(params);
  return (
    <Screen>
      <ThemedTopBar />
      <Return onPress={goBack} rightContentWrapperStyle={styles.title}>
        <Text role="heading" type="lead" weight="700" color={accent}>
          {text('searchFriendInput:search')}
        </Text>
      </Return>
      <SearchBox value={search.text} onChangeText={search.setText} onSearch={search.run} isLoading={search.isLoading}>
        <OtherSearches />
        <SearchStack searched={search.searched} counts={search.counts} />
      </SearchBox>
    </Screen>
  );
}

function OtherSearches() {
  const text = useText();
  const { navigate } = useAppNavigation();
  const isTextLarge = useIsTextLarge();
  const button = (title: string, route: 'SearchBadge' | 'SearchCategory') => (
    <Button
      variant="outlined"
      text={title}
      onPress={() => navigate(route)}
      style={styles.other}
      buttonTextStyle={styles.otherText}
    />
  );
  return (
    <ButtonRow style={[styles.others, !isTextLarge && styles.sideBySide]}>
      {button(text('searchFriendInput:searchByBadge'), 'SearchBadge')}
      {button(text('searchFriendInput:searchByCategory'), 'SearchCategory')}
    </ButtonRow>
  );
}

const styles = StyleSheet.create({
  title: { marginRight: MIN_TOUCH_SIZE }, // as wide as the chevron, to centre the title
  others: { paddingHorizontal: space.screenEdge },
  // `ButtonRow` would stack these buttons to leave room for spinners, which they never show.
  sideBySide: { flexWrap: 'nowrap' },
  other: { flexShrink: 1, paddingHorizontal: 0 },
  otherText: { fontSize: textStyles.note.fontSize },
});

import { StyleSheet, View } from 'react-native';
// React Native's own would not scroll inside a sheet on Android.
import { ScrollView } from 'react-native-gesture-handler';
import { useInLanguage } from '@/i18n/i18n';
import type { Person } from '../people/person';
import { SondUser } from '../people/SondUser';
import { radius, space, TARGET, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Spinner } from '../ui/Spinner';
import type { Mention } from './markup';

const HEIGHT = wp(200);
/** Content below the visible part that counts as "near the end". */
const NEAR = 5 * HEIGHT;

export type Suggestion = { person: Person; mention: Mention };

type Props = {
  suggestions: Suggestion[];
  onChoose: (mention: Mention) => void;
  isLoading?: boolean;
  onNearEnd?: () => void;
};

/** The box under a field. It scrolls within its screen's scrolling, where no `FlatList` may stand. */
export function SuggestionList({ suggestions, onChoose, isLoading = false, onNearEnd }: Props) {
  const inLanguage = useInLanguage();
  const { fill, line } = useTheme();
  if (suggestions.length === 0 && !isLoading) return null;
  const tellIfNear = (below: number) => below <= NEAR && onNearEnd?.();

  return (
    <View style={[styles.box, { backgroundColor: fill }]}>
      <ScrollView
        testID="suggestions"
        nestedScrollEnabled
        keyboardShouldPersistTaps="always"
        scrollEventThrottle={100}
        onContentSizeChange={(_, height) => tellIfNear(height - HEIGHT)}
        onScroll={({ nativeEvent }) =>
          tellIfNear(nativeEvent.contentSize.height - nativeEvent.contentOffset.y - HEIGHT)
        }
        style={styles.list}
      >
        {suggestions.map(({ person, mention }, index) => (
          <View
            key={`${mention.id} ${mention.name}`}
            style={[styles.row, index > 0 && styles.below, { borderColor: line }]}
          >
            {/* With an id, a press beside the name would open stories and leave the text behind. */}
            <SondUser {...person} user_id={undefined} sourceFrom="CreateOpinion" onPress={() => onChoose(mention)} />
          </View>
        ))}
      </ScrollView>
      {isLoading && (
        <Spinner label={inLanguage('Recherche de suggestions', 'Looking for suggestions')} style={styles.spinner} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: TARGET, marginTop: space.xs, borderRadius: radius.card, overflow: 'hidden' },
  list: { maxHeight: HEIGHT },
  row: { paddingHorizontal: space.s, paddingVertical: space.xs },
  below: { borderTopWidth: StyleSheet.hairlineWidth },
  // Over the rows: none of them moves under the finger when it comes or goes.
  spinner: { position: 'absolute', right: space.m, bottom: space.m, pointerEvents: 'none' },
});

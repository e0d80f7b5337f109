import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { PlainView } from '@/platform/plain';
import { ReactionPicture } from './ReactionPicture';
import { mostFrequent, type Reactable } from './reactionTypes';

/** The icons of the most frequent reactions. */
export function PreviewReactions({ record, style }: { record: Reactable; style?: StyleProp<ViewStyle> }) {
  const isOfComment = 'com_id' in record;
  const size = isOfComment ? 14 : 12;
  return (
    <PlainView style={[styles.row, style]}>
      {isOfComment && <PlainView style={styles.start} />}
      {mostFrequent(record).map((type) => (
        <ReactionPicture key={type} type={type} size={type === 'LIKE' ? size + 2 : size} />
      ))}
    </PlainView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  // An empty first item, so that the first icon can wrap as well: the first item of a line never wraps.
  start: { height: '100%' },
});

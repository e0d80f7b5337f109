import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { PlainView } from '@/platform/plain';
import { ReactionPicture } from './ReactionPicture';
import { mostFrequent, type Reactable } from './reactionTypes';

/** The icons of the most frequent reactions. */
export function PreviewReactions({ record, style }: { record: Reactable; style?: StyleProp<ViewStyle> }) {
  const isOfComment = 'com_id' in record;
  const size = isOfComment ? 14 : 12;
  const thumbSize = size + 2; // the thumb is narrower than the other icons
  return (
    <PlainView style={[styles.row, style]}>
      {isOfComment && <PlainView style={styles.start} />}
      {mostFrequent(record).map((type) => (
        <ReactionPicture key={type} type={type} size={type === 'LIKE' ? thumbSize : size} />
      ))}
    </PlainView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  // Below a comment, icons that don't fit wrap into a hidden line. The first item never wraps, so it is an empty one.
  start: { height: '100%' },
});

import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { PlainView } from '@/platform/plain';
import { ReactionPicture } from './ReactionPicture';
import { mostGiven, type Reactable } from './reactionTypes';

/** The pictures of the reactions most given. */
export function PreviewReactions({ record, style }: { record: Reactable; style?: StyleProp<ViewStyle> }) {
  const isOfComment = 'com_id' in record;
  const size = isOfComment ? 14 : 12;
  return (
    <PlainView style={[styles.row, style]}>
      {isOfComment && <PlainView style={styles.start} />}
      {mostGiven(record).map((type) => (
        <ReactionPicture key={type} type={type} size={type === 'LIKE' ? size + 2 : size} />
      ))}
    </PlainView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  // Where its row wraps, the first picture does so too: nothing is wrapped that begins a line.
  start: { height: '100%' },
});

import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { PlainView } from '@/platform/plain';
import { ReactionPicture } from './ReactionPicture';
import { mostGiven, type Reactable } from './reactionTypes';

/** The pictures of the reactions most given. */
export function PreviewReactions({ record, style }: { record: Reactable; style?: StyleProp<ViewStyle> }) {
  const size = 'com_id' in record ? 14 : 12;
  return (
    <PlainView style={[styles.row, style]}>
      {mostGiven(record).map((type) => (
        <ReactionPicture key={type} type={type} size={type === 'LIKE' ? size + 2 : size} />
      ))}
    </PlainView>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: 2 } });

import type { RefObject } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { useInLanguage } from '@/i18n/i18n';
import { formatCash } from '../format/numbers';
import type { ReactionType } from '../records/opinions';
import { column, radius, space, MIN_TOUCH_SIZE, wp } from '../theme/size';
import { Popover } from '../ui/Popover';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';
import { ReactionPicture } from './ReactionPicture';
import { ownReaction, type Reactable, reactionCount, reactionNames, reactionTypes } from './reactionTypes';

type Props = {
  record: Reactable;
  anchor: RefObject<View | null>;
  onPick: (type: ReactionType) => void;
  onClose: () => void;
};

const PICTURE_SIZE = wp(32);
const OWN_PICTURE_SIZE = wp(50);
const COUNT_SIZE = 11;
/** The maximum width of a digit. */
const DIGIT_WIDTH = wp(COUNT_SIZE * 0.65);
/** The height with the counts below the icons, at the largest text size. */
const MAX_HEIGHT = wp(72);

/**
 * The bar with the six reactions and their counts, above the button that opened it. The user's own reaction is larger.
 */
export function Reactions({ record, anchor, onPick, onClose }: Props) {
  const inLanguage = useInLanguage();
  const { fontScale } = useWindowDimensions();
  const own = ownReaction(record);
  const width = Math.min(useSafeAreaFrame().width, column.maxWidth) - 2 * space.s;
  const shortCount = (type: ReactionType) => formatCash(reactionCount(record, type));
  const sizeOf = (type: ReactionType) => (type === own ? OWN_PICTURE_SIZE : PICTURE_SIZE);
  const widthOf = (type: ReactionType) =>
    Math.max(MIN_TOUCH_SIZE, sizeOf(type) + shortCount(type).length * DIGIT_WIDTH * fontScale);
  // If the counts don't fit beside the icons, they are all below them.
  const isStacked = reactionTypes.reduce((sum, type) => sum + widthOf(type), 2 * space.xs) > width;

  return (
    <Popover
      prefersAbove
      anchor={anchor}
      width={width}
      height={MAX_HEIGHT}
      label={inLanguage('Réactions', 'Reactions')}
      onClose={onClose}
      style={styles.pill}
    >
      <View role="radiogroup" style={styles.row}>
        {reactionTypes.map((type) => (
          <Touch
            key={type}
            pressEffect="dim"
            role="radio"
            aria-checked={type === own}
            aria-label={`${inLanguage(...reactionNames[type])}, ${shortCount(type)}`}
            onPress={() => onPick(type)}
            style={[styles.entry, isStacked && styles.stacked]}
          >
            <ReactionPicture isMoving type={type} size={sizeOf(type)} style={type === own && styles.own} />
            <Text size={COUNT_SIZE} weight={type === own ? '700' : '400'} numberOfLines={1}>
              {shortCount(type)}
            </Text>
          </Touch>
        ))}
      </View>
    </Popover>
  );
}

const styles = StyleSheet.create({
  pill: { borderRadius: radius.round, overflow: 'visible' },
  row: { flexDirection: 'row', paddingHorizontal: space.xs },
  entry: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  stacked: { flexDirection: 'column', paddingVertical: space.xs },
  // The larger icon overlaps the top of the bar, which keeps its height.
  own: { marginTop: PICTURE_SIZE - OWN_PICTURE_SIZE },
});

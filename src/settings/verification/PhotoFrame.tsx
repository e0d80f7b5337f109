import { StyleSheet, View } from 'react-native';
import { radius, space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';

type Props = { uri: string; caption: string; removeLabel: string; onPick: () => void; onRemove: () => void };

/** One side of the identity document. */
export function PhotoFrame({ uri, caption, removeLabel, onPick, onRemove }: Props) {
  const { line, quiet, danger } = useTheme();
  return (
    <View style={styles.side}>
      <View>
        <Touch pressEffect="dim" aria-label={caption} onPress={onPick} style={styles.frame}>
          {/* The image cache would keep a copy of the document on the phone. */}
          <Picture
            uri={uri}
            label=""
            ratio={200 / 110}
            cachePolicy="none"
            style={[styles.picture, { borderColor: line }]}
          />
        </Touch>
        {uri !== '' && (
          <IconButton
            name="trash-2"
            size={22}
            color={danger}
            label={removeLabel}
            onPress={onRemove}
            style={styles.remove}
          />
        )}
      </View>
      <Text aria-hidden type="note" weight="700" color={quiet}>
        {caption}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  side: { alignItems: 'center', gap: space.xs },
  frame: { width: wp(200), marginHorizontal: MIN_TOUCH_SIZE },
  picture: { borderWidth: 1, borderRadius: radius.card },
  remove: { position: 'absolute', top: 0, right: 0 },
});

import { StyleSheet, View } from 'react-native';
import { useText } from '@/i18n/i18n';
import { overhang, radius, space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';

/** Stands under one's own name until the badges are chosen. */
export function AddBadges({ onPress }: { onPress: () => void }) {
  const text = useText();
  const { colors, quiet } = useTheme();
  const title = text('profilEdit:addYourBadges');
  return (
    <Touch aria-label={title} onPress={onPress} style={styles.target}>
      <View style={[styles.chip, { borderColor: colors.grayArgent }]}>
        <Text type="note" color={quiet} numberOfLines={1} style={styles.text}>
          {title}
        </Text>
        <Icon set="MaterialCommunityIcons" name="circle-edit-outline" size={16} color={quiet} />
      </View>
    </Touch>
  );
}

const CHIP = wp(22);

const styles = StyleSheet.create({
  // It reaches down, clear of the name above it.
  target: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingBottom: -2 * overhang(CHIP),
    marginBottom: 2 * overhang(CHIP),
  },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    minHeight: CHIP,
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderRadius: radius.round,
  },
  text: { flexShrink: 1 },
});

import { StyleSheet, View } from 'react-native';
import { useText } from '@/i18n/i18n';
import { radius, space, compactTarget, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';

/** The button below the user's own name until they have selected badges. */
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

const styles = StyleSheet.create({
  target: { ...compactTarget, alignSelf: 'flex-start', maxWidth: '100%' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    minHeight: wp(22),
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderRadius: radius.round,
  },
  text: { flexShrink: 1 },
});

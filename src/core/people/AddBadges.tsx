import { Pressable, StyleSheet } from 'react-native';
import { useText } from '@/i18n/i18n';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';

/** Stands under one's own name until the badges are chosen. */
export function AddBadges({ onPress }: { onPress: () => void }) {
  const text = useText();
  const { colors, quiet } = useTheme();
  const title = text('profilEdit:addYourBadges');
  return (
    <Pressable
      role="button"
      aria-label={title}
      hitSlop={8}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, { borderColor: colors.grayArgent }, pressed && styles.pressed]}
    >
      <Text size={11} color={quiet} numberOfLines={1} style={styles.text}>
        {title}
      </Text>
      <Icon set="MaterialCommunityIcons" name="circle-edit-outline" size={13} color={quiet} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: wp(5),
    paddingHorizontal: wp(8),
    paddingVertical: wp(2),
    borderWidth: 1,
    borderRadius: wp(12),
  },
  text: { flexShrink: 1 },
  pressed: { opacity: 0.5 },
});

import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';

type Props = {
  /** For screen readers. */
  label?: string;
  icon?: ReactNode;
  /** Without a text, the button is round. */
  text?: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A small grey button. */
export function Pill({ text, label = text, icon, onPress, style }: Props) {
  const { fill } = useTheme();
  return (
    <Touch aria-label={label} onPress={onPress} style={[styles.target, style]}>
      <View style={[styles.pill, text ? styles.wide : styles.disc, { backgroundColor: fill }]}>
        {icon}
        {text && (
          <Text type="label" weight="700" numberOfLines={1} style={styles.text}>
            {text}
          </Text>
        )}
      </View>
    </Touch>
  );
}

const HEIGHT = wp(36);

const styles = StyleSheet.create({
  target: { justifyContent: 'center' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    minHeight: HEIGHT,
    borderRadius: radius.round,
  },
  disc: { width: HEIGHT, alignSelf: 'center' },
  wide: { paddingHorizontal: space.l },
  text: { flexShrink: 1 },
});

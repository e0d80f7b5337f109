import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { TouchArea } from '@/core/ui/TouchArea';

type Props = {
  /** Called for a tap outside the buttons of the card. One of the buttons must do the same, for screen readers. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The background of one search result. */
export function ResultCard({ onPress, style, children }: Props) {
  const { colors } = useTheme();
  const cardStyle = [styles.card, { backgroundColor: colors.backgroundColor }, style];
  if (!onPress) return <View style={cardStyle}>{children}</View>;
  return (
    <TouchArea onPress={onPress} style={({ pressed }) => [cardStyle, pressed && styles.pressed]}>
      {children}
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  card: {
    marginTop: space.xs,
    marginHorizontal: space.xs,
    paddingHorizontal: space.screenEdge - space.xs,
    paddingVertical: space.m,
    borderRadius: radius.card,
  },
  pressed: { opacity: 0.7 },
});

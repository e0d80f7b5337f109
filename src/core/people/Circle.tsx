import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { radius, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Touch } from '../ui/Touch';
import { TouchArea } from '../ui/TouchArea';

type Props = {
  /** The picture. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** The colour of the online dot at the lower right. Without a colour there is no dot. */
  onlineColor?: string;
  /** Without `onPress`, the parent handles the presses. */
  onPress?: () => void;
  /** What a press opens, for screen readers. Without a label they skip the picture: a control beside it does the same. */
  label?: string;
};

/** The round frame of an avatar. */
export function Circle({ children, style, onlineColor, onPress, label }: Props) {
  const { colors } = useTheme();
  const content = (
    <>
      {children}
      {onlineColor && (
        <View style={[styles.dot, { backgroundColor: onlineColor, borderColor: colors.backgroundColor }]} />
      )}
    </>
  );
  if (!onPress) return <View style={[styles.frame, style]}>{content}</View>;
  if (!label) {
    return (
      <TouchArea onPress={onPress} style={[styles.frame, style]}>
        {content}
      </TouchArea>
    );
  }
  return (
    <Touch pressEffect="dim" aria-label={label} onPress={onPress} style={[styles.frame, style]}>
      {content}
    </Touch>
  );
}

const styles = StyleSheet.create({
  frame: {
    width: wp(55),
    aspectRatio: 1,
    borderWidth: 2,
    borderColor: color.primary,
    borderRadius: radius.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: {
    position: 'absolute',
    right: -wp(3),
    bottom: -wp(3),
    width: wp(15),
    height: wp(15),
    borderWidth: 2,
    borderRadius: radius.round,
  },
});

import { type ComponentProps, type ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { color } from '@/core/theme/color';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';

type Props = {
  text: string;
  onPress: () => void;
  isBusy?: boolean;
  /** A way elsewhere, beside the one that the page is for. */
  isSecond?: boolean;
  style?: ComponentProps<typeof Button>['style'];
  icon?: () => ReactElement;
};

/** As wide as the fields above it. */
export function FormButton({ isBusy = false, isSecond = false, style, ...props }: Props) {
  const { accent } = useTheme();
  const second = isSecond && { backgroundColor: 'transparent', borderWidth: 1, borderColor: accent };
  return (
    <Button
      {...props}
      disabled={isBusy}
      style={[styles.button, second, style]}
      buttonTextStyle={[styles.text, isSecond && { color: accent }]}
    />
  );
}

const styles = StyleSheet.create({
  button: { width: wp(344), height: Math.max(hp(46), 44), backgroundColor: color.primary },
  text: { fontSize: wp(15) },
});

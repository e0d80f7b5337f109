import { Text as NativeText, type TextProps } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

type Props = TextProps & {
  weight?: '400' | '500' | '700';
  /** On the design canvas. */
  size?: number;
  color?: string;
};

/** Every text of the app. One text inside another takes nothing from it: say weight and size again. */
export function Text({ weight = '400', size = 14, color, style, ...props }: Props) {
  const { colors } = useTheme();
  return (
    <NativeText
      maxFontSizeMultiplier={1.5}
      style={[{ fontFamily: `Inter${weight}`, fontSize: wp(size), color: color ?? colors.primaryTextColor }, style]}
      {...props}
    />
  );
}

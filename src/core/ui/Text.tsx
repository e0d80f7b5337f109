import { createContext, use } from 'react';
import { Text as NativeText, type TextProps, type TextStyle } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

type Props = TextProps & {
  /** '400' unless given. */
  weight?: '400' | '500' | '700';
  /** On the design canvas; 14 unless given. */
  size?: number;
  color?: string;
};

const InsideText = createContext(false);

/** Every text of the app. One inside another looks like that one, but for what it gives itself. */
export function Text({ weight, size, color, style, children, ...props }: Props) {
  const { colors } = useTheme();
  const isInside = use(InsideText);
  const look: TextStyle = isInside ? {} : { fontFamily: 'Inter400', fontSize: wp(14), color: colors.primaryTextColor };
  if (weight) look.fontFamily = `Inter${weight}`;
  if (size) look.fontSize = wp(size);
  if (color) look.color = color;

  return (
    <NativeText maxFontSizeMultiplier={1.5} style={[look, style]} {...props}>
      {typeof children === 'string' ? children : <InsideText value={true}>{children}</InsideText>}
    </NativeText>
  );
}

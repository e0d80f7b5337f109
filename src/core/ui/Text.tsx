import { createContext, use } from 'react';
import { Text as NativeText, type TextProps as NativeTextProps, type TextStyle } from 'react-native';
import { type as types, wp } from '../theme/size';
import { useTheme } from '../theme/theme';

export type TextProps = NativeTextProps & {
  /** 'body' unless given. */
  type?: keyof typeof types;
  /** That of its type unless given. */
  weight?: '400' | '500' | '700';
  /** On the design canvas, where no type fits. */
  size?: number;
  color?: string;
};

const InsideText = createContext(false);

/** Every text of the app. One inside another looks like that one, but for what it gives itself. */
export function Text({ type, weight, size, color, style, children, ...props }: TextProps) {
  const { colors } = useTheme();
  const isInside = use(InsideText);
  const look: TextStyle = isInside ? {} : { ...types.body, color: colors.primaryTextColor };
  if (type) Object.assign(look, types[type]);
  if (weight) look.fontFamily = `Inter${weight}`;
  if (size) Object.assign(look, { fontSize: wp(size), lineHeight: undefined });
  if (color) look.color = color;

  return (
    <NativeText maxFontSizeMultiplier={1.5} style={[look, style]} {...props}>
      {typeof children === 'string' ? children : <InsideText value={true}>{children}</InsideText>}
    </NativeText>
  );
}

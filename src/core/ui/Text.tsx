import { use } from 'react';
import { Text as NativeText, type TextProps as NativeTextProps, type TextStyle } from 'react-native';
import { asWords, InsideText, named, PlainText } from '@/platform/plain';
import { type as types, wp } from '../theme/size';
import { useTheme } from '../theme/theme';

/** A phone doesn't read a text aloud for being live when it has only just come: `announceForAccessibility` does. */
export type TextProps = Omit<NativeTextProps, 'aria-live'> & {
  /** 'body' unless given. */
  type?: keyof typeof types;
  /** That of its type unless given. */
  weight?: '400' | '500' | '700';
  /** On the design canvas, where no type fits. */
  size?: number;
  color?: string;
};

const LARGEST = 1.5;

/** Every text of the app. One inside another looks like that one, but for what it gives itself. */
export function Text({ type, weight, size, color, style, numberOfLines, testID, children, ...props }: TextProps) {
  'use no memo'; // there are hundreds, and to keep one costs more than to make it
  const { colors } = useTheme();
  const isInside = use(InsideText);
  const look: TextStyle = isInside ? {} : { ...types.body, color: colors.primaryTextColor, overflow: 'hidden' };
  if (type) Object.assign(look, types[type]);
  if (weight) look.fontFamily = `Inter${weight}`;
  if (size) Object.assign(look, { fontSize: wp(size), lineHeight: undefined });
  if (color) look.color = color;

  const common = { maxFontSizeMultiplier: LARGEST, numberOfLines, testID, style: style ? [look, style] : look };
  const content = typeof children === 'string' ? children : <InsideText value={true}>{children}</InsideText>;
  return isInside || props.onPress ? (
    <NativeText {...common} {...props}>
      {content}
    </NativeText>
  ) : (
    <PlainText {...asWords} {...common} {...named(props)}>
      {content}
    </PlainText>
  );
}

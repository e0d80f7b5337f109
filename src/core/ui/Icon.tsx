import type { StyleProp, TextStyle } from 'react-native';
import { iconDefaults, PlainText } from '@/platform/plain';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { glyphs } from './glyphs';

type Sets = typeof glyphs;

/** An icon of one of the fonts. The default font is Feather. */
export type Glyph =
  | { set?: 'Feather'; name: keyof Sets['Feather'] }
  | { [Set in keyof Sets]: { set: Set; name: keyof Sets[Set] } }[keyof Sets];

export type IconProps = Glyph & {
  /** In units of the design, which is 375 wide. */
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
};

/** An icon in the text colour. Screen readers skip it, so label the control that contains it. */
export function Icon({ size = 24, color, style, set = 'Feather', name }: IconProps) {
  'use no memo'; // there are hundreds of icons: memoizing costs more than rendering
  const { colors } = useTheme();
  const codePoints: Record<string, number> = glyphs[set];
  const ownStyle: TextStyle = {
    color: color ?? colors.primaryTextColor,
    fontFamily: set,
    fontSize: wp(size),
    overflow: 'hidden', // the default of React Native's `Text`
  };
  return (
    <PlainText {...iconDefaults} style={style ? [ownStyle, style] : ownStyle}>
      {String.fromCodePoint(codePoints[name]!)}
    </PlainText>
  );
}

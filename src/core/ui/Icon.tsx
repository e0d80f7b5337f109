import type { StyleProp, TextStyle } from 'react-native';
import { asPicture, PlainText } from '@/platform/plain';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { glyphs } from './glyphs';

type Sets = typeof glyphs;

/** Feather, where no set is named. */
export type Glyph =
  | { set?: 'Feather'; name: keyof Sets['Feather'] }
  | { [Set in keyof Sets]: { set: Set; name: keyof Sets[Set] } }[keyof Sets];

export type IconProps = Glyph & {
  /** On the design canvas. */
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
};

/** A picture in the colour of the text. It says nothing to a screen reader: what it stands for is said beside it. */
export function Icon({ size = 24, color, style, set = 'Feather', name }: IconProps) {
  'use no memo'; // as for a text
  const { colors } = useTheme();
  const points: Record<string, number> = glyphs[set];
  const look: TextStyle = {
    color: color ?? colors.primaryTextColor,
    fontFamily: set,
    fontSize: wp(size),
    overflow: 'hidden',
  };
  return (
    <PlainText {...asPicture} style={style ? [look, style] : look}>
      {String.fromCodePoint(points[name]!)}
    </PlainText>
  );
}

import type AntDesign from '@expo/vector-icons/AntDesign';
import type Entypo from '@expo/vector-icons/Entypo';
import type Feather from '@expo/vector-icons/Feather';
import type FontAwesome from '@expo/vector-icons/FontAwesome';
import type FontAwesome5 from '@expo/vector-icons/FontAwesome5';
import type Ionicons from '@expo/vector-icons/Ionicons';
import type MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type MaterialIcons from '@expo/vector-icons/MaterialIcons';
import type { ComponentProps } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

type Glyphs = {
  AntDesign: ComponentProps<typeof AntDesign>['name'];
  Entypo: ComponentProps<typeof Entypo>['name'];
  Feather: ComponentProps<typeof Feather>['name'];
  FontAwesome: ComponentProps<typeof FontAwesome>['name'];
  FontAwesome5: ComponentProps<typeof FontAwesome5>['name'];
  Ionicons: ComponentProps<typeof Ionicons>['name'];
  MaterialCommunityIcons: ComponentProps<typeof MaterialCommunityIcons>['name'];
  MaterialIcons: ComponentProps<typeof MaterialIcons>['name'];
};

/** Feather, where no set is named. */
export type Glyph =
  | { set?: 'Feather'; name: Glyphs['Feather'] }
  | { [Set in keyof Glyphs]: { set: Set; name: Glyphs[Set] } }[keyof Glyphs];

export type IconProps = Glyph & {
  /** On the design canvas. */
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
};

/* eslint-disable @typescript-eslint/no-require-imports -- a default import would load all sets with the first icon */
const sets = {
  get AntDesign() {
    return (require('@expo/vector-icons/AntDesign') as { default: typeof AntDesign }).default;
  },
  get Entypo() {
    return (require('@expo/vector-icons/Entypo') as { default: typeof Entypo }).default;
  },
  get Feather() {
    return (require('@expo/vector-icons/Feather') as { default: typeof Feather }).default;
  },
  get FontAwesome() {
    return (require('@expo/vector-icons/FontAwesome') as { default: typeof FontAwesome }).default;
  },
  get FontAwesome5() {
    return (require('@expo/vector-icons/FontAwesome5') as { default: typeof FontAwesome5 }).default;
  },
  get Ionicons() {
    return (require('@expo/vector-icons/Ionicons') as { default: typeof Ionicons }).default;
  },
  get MaterialCommunityIcons() {
    return (require('@expo/vector-icons/MaterialCommunityIcons') as { default: typeof MaterialCommunityIcons }).default;
  },
  get MaterialIcons() {
    return (require('@expo/vector-icons/MaterialIcons') as { default: typeof MaterialIcons }).default;
  },
};
/* eslint-enable @typescript-eslint/no-require-imports */

/** A picture in the colour of the text. It says nothing to a screen reader: what it stands for is said beside it. */
export function Icon({ size = 24, color, style, ...glyph }: IconProps) {
  const { colors } = useTheme();
  const look = { size: wp(size), color: color ?? colors.primaryTextColor, style, 'aria-hidden': true };
  switch (glyph.set) {
    case 'AntDesign':
      return <sets.AntDesign name={glyph.name} {...look} />;
    case 'Entypo':
      return <sets.Entypo name={glyph.name} {...look} />;
    case 'FontAwesome':
      return <sets.FontAwesome name={glyph.name} {...look} />;
    case 'FontAwesome5':
      return <sets.FontAwesome5 name={glyph.name} {...look} />;
    case 'Ionicons':
      return <sets.Ionicons name={glyph.name} {...look} />;
    case 'MaterialCommunityIcons':
      return <sets.MaterialCommunityIcons name={glyph.name} {...look} />;
    case 'MaterialIcons':
      return <sets.MaterialIcons name={glyph.name} {...look} />;
    default:
      return <sets.Feather name={glyph.name} {...look} />;
  }
}

import AntDesign from '@expo/vector-icons/AntDesign';
import Entypo from '@expo/vector-icons/Entypo';
import Feather from '@expo/vector-icons/Feather';
import FontAwesome from '@expo/vector-icons/FontAwesome';
import FontAwesome5 from '@expo/vector-icons/FontAwesome5';
import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import MaterialIcons from '@expo/vector-icons/MaterialIcons';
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

/** A picture in the colour of the text. It says nothing to a screen reader: what it stands for is said beside it. */
export function Icon({ size = 24, color, style, ...glyph }: IconProps) {
  const { colors } = useTheme();
  const look = { size: wp(size), color: color ?? colors.primaryTextColor, style, 'aria-hidden': true };
  // Each set is loaded when the first of its icons is drawn.
  switch (glyph.set) {
    case 'AntDesign':
      return <AntDesign name={glyph.name} {...look} />;
    case 'Entypo':
      return <Entypo name={glyph.name} {...look} />;
    case 'FontAwesome':
      return <FontAwesome name={glyph.name} {...look} />;
    case 'FontAwesome5':
      return <FontAwesome5 name={glyph.name} {...look} />;
    case 'Ionicons':
      return <Ionicons name={glyph.name} {...look} />;
    case 'MaterialCommunityIcons':
      return <MaterialCommunityIcons name={glyph.name} {...look} />;
    case 'MaterialIcons':
      return <MaterialIcons name={glyph.name} {...look} />;
    default:
      return <Feather name={glyph.name} {...look} />;
  }
}

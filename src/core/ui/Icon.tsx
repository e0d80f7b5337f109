import createIconSet from '@expo/vector-icons/createIconSet';
import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps, ComponentType } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { fewGlyphs } from './fewGlyphs';

const sets = {
  Feather,
  Ionicons,
  Entypo: createIconSet(
    fewGlyphs.Entypo,
    'entypo',
    require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Entypo.ttf') as number,
  ),
  FontAwesome: createIconSet(
    fewGlyphs.FontAwesome,
    'FontAwesome',
    require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome.ttf') as number,
  ),
  MaterialCommunityIcons: createIconSet(
    fewGlyphs.MaterialCommunityIcons,
    'material-community',
    require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf') as number,
  ),
  MaterialIcons: createIconSet(
    fewGlyphs.MaterialIcons,
    'material',
    require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialIcons.ttf') as number,
  ),
};

type Sets = typeof sets;

/** Feather, where no set is named. */
export type Glyph =
  | { set?: 'Feather'; name: ComponentProps<Sets['Feather']>['name'] }
  | { [Set in keyof Sets]: { set: Set; name: ComponentProps<Sets[Set]>['name'] } }[keyof Sets];

export type IconProps = Glyph & {
  /** On the design canvas. */
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
};

/** A picture in the colour of the text. It says nothing to a screen reader: what it stands for is said beside it. */
export function Icon({ size = 24, color, style, set = 'Feather', name }: IconProps) {
  const { colors } = useTheme();
  const Picture = sets[set] as ComponentType<Omit<ComponentProps<Sets['Feather']>, 'name'> & Pick<IconProps, 'name'>>;
  return <Picture name={name} size={wp(size)} color={color ?? colors.primaryTextColor} style={style} aria-hidden />;
}

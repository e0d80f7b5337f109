import { createContext, use } from 'react';
import { color, darkColor } from '@/core/theme/color';
import { useTheme } from '@/core/theme/theme';

/** The frame around a field. */
export const FRAME = '#B7B6BB';

type Ground = { isLight: boolean; ground: string; text: string; quiet: string; link: string };

const light: Ground = {
  isLight: true,
  ground: color.backgroundColor,
  text: color.primaryTextColor,
  quiet: color.secondaryTextColor,
  link: color.primary,
};

const dark: Ground = {
  isLight: false,
  ground: darkColor.backgroundColor,
  text: darkColor.primaryTextColor,
  quiet: darkColor.grayDark,
  link: '#5fbcda', // the primary colour is too dark to read here
};

/** True on a page that is white in both themes. */
export const AlwaysWhite = createContext(false);

/** The colours that can be read where the caller stands. */
export function useGround() {
  const { isLightMode } = useTheme();
  return use(AlwaysWhite) || isLightMode ? light : dark;
}

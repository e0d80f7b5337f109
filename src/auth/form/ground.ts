import { createContext, use } from 'react';
import { color, darkColor } from '@/core/theme/color';
import { useTheme } from '@/core/theme/theme';

/** The frame around a field. */
export const FRAME = '#B7B6BB';

type Ground = { isLight: boolean; ground: string; text: string; quiet: string; link: string; danger: string };

const light: Ground = {
  isLight: true,
  ground: color.backgroundColor,
  text: color.primaryTextColor,
  quiet: color.secondaryTextColor,
  link: color.primary,
  danger: color.danger,
};

const dark: Ground = {
  isLight: false,
  ground: darkColor.backgroundColor,
  text: darkColor.primaryTextColor,
  quiet: darkColor.grayDark,
  // The primary colour and the red are too dark to read here.
  link: '#5fbcda',
  danger: '#ff8a7d',
};

/** True on a page that is white in both themes. */
export const AlwaysWhite = createContext(false);

/** The colours that can be read where the caller stands. */
export function useGround() {
  const { isLightMode } = useTheme();
  return use(AlwaysWhite) || isLightMode ? light : dark;
}

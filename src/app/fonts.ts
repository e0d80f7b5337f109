import { iconFonts } from '@/core/ui/iconFonts';

/** Each weight of the text font is a family of its own. */
export const customFonts = {
  Inter400: require('@/assets/fonts/Inter-Regular.ttf') as number,
  Inter500: require('@/assets/fonts/Inter-Medium.ttf') as number,
  Inter700: require('@/assets/fonts/Inter-Bold.ttf') as number,
  ...iconFonts,
};

import { iconFonts } from '@/core/ui/iconFonts';

/** A text chooses its weight by naming one of the first three families. */
export const customFonts = {
  Inter400: require('@/assets/fonts/Inter-Regular.ttf') as number,
  Inter500: require('@/assets/fonts/Inter-Medium.ttf') as number,
  Inter700: require('@/assets/fonts/Inter-Bold.ttf') as number,
  ...iconFonts,
};

import { color } from '@/core/theme/color';
import { useTheme } from '@/core/theme/theme';

/** The colours of a bubble, for own and received messages. */
export function useBubbleColors(isOwn: boolean) {
  const { colors, accent, fill, byTheme } = useTheme();
  return isOwn
    ? { background: color.primary, quote: '#13667F', text: color.white, footer: color.white, accent: color.white }
    : {
        background: colors.backgroundColor,
        quote: fill,
        text: colors.primaryTextColor,
        footer: byTheme(color.dark, colors.primaryTextColor),
        accent,
      };
}

export type BubbleColors = ReturnType<typeof useBubbleColors>;

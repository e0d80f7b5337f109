import { color } from '../theme/color';
import { NO_BACKGROUND } from '../theme/opinionBackgroundColors';
import { useTheme } from '../theme/theme';

export const hasBackground = (background: string | null | undefined): background is string =>
  !!background && background.toUpperCase() !== NO_BACKGROUND;

/** The colour of mentions, hashtags and links. On a coloured background they are white, like the rest of the text. */
export function useLinkColor(background: string | null | undefined) {
  const { accent } = useTheme();
  return hasBackground(background) ? color.white : accent;
}

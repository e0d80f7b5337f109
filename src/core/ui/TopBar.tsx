import { SystemBars } from '@/platform/screen';
import { color } from '../theme/color';

type Props = {
  /** Colour of the clock and the signs beside it. */
  style?: 'dark' | 'light';
  backgroundColor?: string;
};

/** The system's status bar for as long as the screen that draws it is shown. */
export function TopBar({ style = 'dark', backgroundColor = color.white }: Props) {
  return <SystemBars icons={style} statusBackground={backgroundColor} />;
}

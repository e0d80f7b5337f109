import { SystemBars } from '@/platform/screen';
import { color } from '../theme/color';

type Props = {
  /** Whether the clock and the status icons are dark or light. */
  style?: 'dark' | 'light';
  backgroundColor?: string;
};

/** Sets the system's status bar while the screen that renders it is visible. */
export function TopBar({ style = 'dark', backgroundColor = color.white }: Props) {
  return <SystemBars icons={style} statusBackground={backgroundColor} />;
}

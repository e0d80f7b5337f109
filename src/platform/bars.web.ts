import type { Bars } from './bars';
import { setPageTheme } from './web/page';

export type { Bars } from './bars';

/** A page has no such bars. What is drawn in it for the system takes the look of the whole app, which is mounted first. */
export function showBars(stack: Bars[]): void {
  setPageTheme(stack[0]?.icons === 'light' ? 'dark' : 'light');
}

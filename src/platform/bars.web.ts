import type { Bars } from './bars';
import { setPageTheme } from './web/page';

export type { Bars } from './bars';

/** A web page has no system bars. Its dialogs and notices take their theme from the first entry, the app's own. */
export function showBars(stack: Bars[]): void {
  setPageTheme(stack[0]?.icons === 'light' ? 'dark' : 'light');
}

import type { Move } from './useAppNavigation';
import type { TabName } from './routes';

type Entry = { key: string; name: string; params?: object };

/** A link that starts the app puts a story's screen without a story beneath the one that it opens. */
const isBlank = ({ name, params }: Entry) => name === 'StorySearch' && !params;

/** There is nothing to see beneath this screen in its stack. */
export const isFirstShown = (routes: Entry[], key: string) => routes.find((route) => !isBlank(route))?.key === key;

/** For the screen beneath, or for the start of a tab where there is none. */
export const leaveScreen = (move: Move, isFirst: boolean, tab: TabName = 'PublicStack') =>
  isFirst ? move.resetTo(tab) : move.goBack();

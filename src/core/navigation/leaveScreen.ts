import type { AppNavigation } from './useAppNavigation';
import type { TabName } from './routes';

type Entry = { key: string; name: string; params?: object };

/** A link that starts the app opens its screen above an empty story screen. */
const isBlank = ({ name, params }: Entry) => name === 'StorySearch' && !params;

/** Whether this screen is the first of its stack, apart from an empty story screen. */
export const isFirstVisible = (routes: Entry[], key: string) => routes.find((route) => !isBlank(route))?.key === key;

/** Goes back, or opens a tab instead. */
export const leaveScreen = (
  navigation: AppNavigation,
  { opensTab, tab = 'PublicStack' }: { opensTab: boolean; tab?: TabName },
) => (opensTab ? navigation.resetTo(tab) : navigation.goBack());

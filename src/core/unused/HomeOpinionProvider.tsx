import type { PropsWithChildren } from 'react';
import { contextOf, homeLists, useLists } from './tabLists';

export const HomeOpinionContext = contextOf(homeLists);

/** Provides the opinion lists that the screens of the Home tab share. */
export function HomeOpinionProvider({ children }: PropsWithChildren) {
  return <HomeOpinionContext value={useLists(homeLists)}>{children}</HomeOpinionContext>;
}

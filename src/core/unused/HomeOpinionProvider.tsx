import type { PropsWithChildren } from 'react';
import { contextOf, homeLists, useLists } from './tabLists';

export const HomeOpinionContext = contextOf(homeLists);

/** Provides opinion lists to the Home tab. Its screens no longer use them, see README.md. */
export function HomeOpinionProvider({ children }: PropsWithChildren) {
  return <HomeOpinionContext value={useLists(homeLists)}>{children}</HomeOpinionContext>;
}

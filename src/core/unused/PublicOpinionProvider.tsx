import type { PropsWithChildren } from 'react';
import { contextOf, publicLists, useLists } from './tabLists';

export const PublicOpinionContext = contextOf(publicLists);

/** Provides the opinion lists that the screens of the Public tab share. */
export function PublicOpinionProvider({ children }: PropsWithChildren) {
  return <PublicOpinionContext value={useLists(publicLists)}>{children}</PublicOpinionContext>;
}

import type { PropsWithChildren } from 'react';
import { contextOf, publicLists, useLists } from './tabLists';

export const PublicOpinionContext = contextOf(publicLists);

/** Provides opinion lists to the Public tab. Its screens no longer use them, see README.md. */
export function PublicOpinionProvider({ children }: PropsWithChildren) {
  return <PublicOpinionContext value={useLists(publicLists)}>{children}</PublicOpinionContext>;
}

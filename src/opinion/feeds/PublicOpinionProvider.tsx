import type { PropsWithChildren } from 'react';

/** What the screens of the Public tab share. */
export function PublicOpinionProvider({ children }: PropsWithChildren) {
  return children;
}

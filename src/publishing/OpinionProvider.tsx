import type { PropsWithChildren } from 'react';

/** Opinions on their way to the back end. */
export function OpinionProvider({ children }: PropsWithChildren) {
  return children;
}

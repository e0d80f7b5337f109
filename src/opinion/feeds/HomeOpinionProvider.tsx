import type { PropsWithChildren } from 'react';

/** What the screens of the Home tab share. */
export function HomeOpinionProvider({ children }: PropsWithChildren) {
  return children;
}

import type { PropsWithChildren } from 'react';

/** Stories on their way to the back end. */
export function StoryProvider({ children }: PropsWithChildren) {
  return children;
}

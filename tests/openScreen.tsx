import { NavigationContext } from '@react-navigation/native';
import { QueryClientProvider } from '@tanstack/react-query';
import type { PropsWithChildren } from 'react';
import { queryClient } from '@/core/cache/queryClient';

const inView = { navigate() {}, push() {}, addListener: () => () => {}, isFocused: () => true };

/**
 * Around what a test draws: an open screen and the cache.
 *
 *     await render(<Card />, { wrapper: openScreen() })
 */
export const openScreen = (navigation: object = inView) =>
  function Screen({ children }: PropsWithChildren) {
    return (
      <NavigationContext value={navigation as never}>
        <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
      </NavigationContext>
    );
  };

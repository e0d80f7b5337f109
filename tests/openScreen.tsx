import { NavigationContext } from '@react-navigation/native';
import { QueryClientProvider } from '@tanstack/react-query';
import type { PropsWithChildren } from 'react';
import { SafeAreaFrameContext, SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { queryClient } from '@/core/cache/queryClient';
import { KeyboardProviderHost } from '@/core/ui/keyboard';

const frame = { x: 0, y: 0, width: 390, height: 844 };
const insets = { top: 47, left: 0, right: 0, bottom: 34 };
const inView = { navigate() {}, push() {}, addListener: () => () => {}, isFocused: () => true };

/**
 * The wrapper for components under test: a focused screen with the query cache.
 *
 *     await render(<Card />, { wrapper: openScreen() })
 */
export const openScreen = (navigation: object = inView) =>
  function Screen({ children }: PropsWithChildren) {
    return (
      <NavigationContext value={navigation as never}>
        <SafeAreaFrameContext value={frame}>
          <SafeAreaInsetsContext value={insets}>
            {/* Beside the children, as in the app. */}
            <KeyboardProviderHost />
            <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
          </SafeAreaInsetsContext>
        </SafeAreaFrameContext>
      </NavigationContext>
    );
  };

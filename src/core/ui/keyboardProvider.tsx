import { type ReactNode, useEffect, useLayoutEffect } from 'react';
import { StyleSheet, type TurboModule, TurboModuleRegistry, View } from 'react-native';
import {
  type KeyboardAnimationContext,
  KeyboardContext,
  KeyboardProvider,
  useKeyboardContext,
} from 'react-native-keyboard-controller';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

/** The keyboard library's provider is slow to mount, so it is mounted together with the first screen that needs it. */
const provider = createStore<{ isNeeded: boolean; context?: KeyboardAnimationContext }>(() => ({ isNeeded: false }));

type Preloading = TurboModule & { preload: () => void };

/**
 * Mounts the keyboard library's provider beside the app, not around it: each view around the app slows down every
 * change of the screen. `WithKeyboardContext` provides the context to the components that need it.
 */
export function KeyboardProviderHost() {
  const isNeeded = useStore(provider, (state) => state.isNeeded);
  // The first keyboard is slow to open on iOS, so it is preloaded at the start. Later, preloading would take the focus
  // from a field.
  useEffect(() => TurboModuleRegistry.get<Preloading>('KeyboardController')?.preload(), []);
  return (
    isNeeded && (
      <View aria-hidden style={[StyleSheet.absoluteFill, styles.providerHost]}>
        <KeyboardProvider preload={false}>
          <ShareContext />
        </KeyboardProvider>
      </View>
    )
  );
}

function ShareContext() {
  const context = useKeyboardContext();
  useLayoutEffect(() => provider.setState({ context }), [context]);
  return null;
}

/** Renders the children as soon as the provider is mounted. */
export function WithKeyboardContext({ children }: { children: ReactNode }) {
  const context = useStore(provider, (state) => state.context);
  useLayoutEffect(() => provider.setState({ isNeeded: true }), []);
  return context && <KeyboardContext value={context}>{children}</KeyboardContext>;
}

const styles = StyleSheet.create({ providerHost: { pointerEvents: 'none' } });

import { NavigationContext } from '@react-navigation/native';
import { type ContextType, type ReactNode, useEffect, useState } from 'react';
import { refreshUser } from '@/core/session/refreshUser';
import { Loading } from '@/core/ui/Loading';
import { showBanner } from '@/core/ui/showBanner';
import { signInAs } from './signInAs';

const showTarget =
  (way: string) =>
  (name: string, params: object = {}) =>
    showBanner(`${way} ${name}`, JSON.stringify(params).slice(0, 120), { durationMs: 2000 });

/** Shows a banner with the target instead of navigating, since the page has no screens. */
const navigation = {
  navigate: showTarget('navigate'),
  push: showTarget('push'),
  replace: showTarget('replace'),
  getState: () => ({}),
  getParent: () => undefined,
  isFocused: () => true,
  addListener: () => () => {},
} as unknown as ContextType<typeof NavigationContext>;

/** Gives the samples a signed-in user and a navigation object, as on a screen of the app. */
export function SampleFrame({ username, children }: { username?: string; children: ReactNode }) {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    signInAs(username)
      .then(() => refreshUser())
      .catch((error: unknown) => console.error('Nobody is signed in:', error))
      .finally(() => setReady(true));
  }, [username]);
  return isReady ? <NavigationContext value={navigation}>{children}</NavigationContext> : <Loading />;
}

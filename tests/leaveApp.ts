import { AppState } from 'react-native';

/** Sends `inactive`, as an iPhone does when its user opens the app switcher. The app may be closed from there. */
export function leaveApp() {
  for (const [, listener] of jest.mocked(AppState.addEventListener).mock.calls) listener('inactive');
}

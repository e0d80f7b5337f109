import { AppState } from 'react-native';

/** As on an iPhone whose user looks at the other apps, and may end this one from there. */
export function leaveApp() {
  for (const [, hear] of jest.mocked(AppState.addEventListener).mock.calls) hear('inactive');
}

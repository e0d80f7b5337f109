import {
  addEventListener,
  configure,
  fetch,
  type NetInfoState,
  NetInfoStateType,
} from '@react-native-community/netinfo';
import { device } from './device';
import type { Unsubscribe } from './unsubscribe';

// By default the library keeps sending requests to an external host to test the connection.
configure({ reachabilityShouldRun: () => false });

/**
 * An unknown state counts as online: a request then shows whether that is true. On Android, satellite and wired
 * networks are always "unknown"; in a browser, "unknown" means offline.
 */
const countsAsOnline = ({ type, isConnected }: NetInfoState) =>
  isConnected !== false || (device.os !== 'web' && type === NetInfoStateType.unknown);

export async function isOnline(): Promise<boolean> {
  return countsAsOnline(await fetch());
}

/** Calls the listener with the current state, then at each change. */
export function onOnlineChange(listener: (isOnline: boolean) => void): Unsubscribe {
  let last: boolean | undefined;
  return addEventListener((state) => {
    const now = countsAsOnline(state);
    if (now !== last) listener(now);
    last = now;
  });
}

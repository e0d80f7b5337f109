import {
  addEventListener,
  configure,
  fetch,
  type NetInfoState,
  NetInfoStateType,
} from '@react-native-community/netinfo';
import { device } from './device';
import type { Unsubscribe } from './unsubscribe';

// The library would ask an outside host again and again whether the internet is there.
configure({ reachabilityShouldRun: () => false });

/**
 * What is not known counts as online: a request then tells. Android calls a satellite or a cable "unknown" for good; a
 * browser only what is offline.
 */
const online = ({ type, isConnected }: NetInfoState) =>
  isConnected !== false || (device.os !== 'web' && type === NetInfoStateType.unknown);

export async function isOnline(): Promise<boolean> {
  return online(await fetch());
}

/** Told once at the beginning, then at every change. */
export function onOnlineChange(listener: (online: boolean) => void): Unsubscribe {
  let last: boolean | undefined;
  return addEventListener((state) => {
    const now = online(state);
    if (now !== last) listener(now);
    last = now;
  });
}

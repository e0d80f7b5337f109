import { focusManager } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
import { bearer } from '@/core/api/api';
import { LiveClient } from '@/platform/liveClient';
import type { Unsubscribe } from '@/platform/unsubscribe';
import { settings } from '@/platform/settings';
import { dispatchLiveEvent } from './liveEvents';

/** As the channel's client names it. Only "connected" brings events. */
export const connection = createStore(() => 'connecting');

export const isLive = () => connection.getState() === 'connected';

/** Of a server that refuses, such as while it is shut down, no phone asks more often, nor all of them at once. */
const MOST_MS = 60_000;

/** From 4000 on a server gives its reason: as it refuses, as it closes, or as the client tells of either. */
type Failure = { data?: { code?: number }; error?: { data?: { code?: number } } };
const hasRefused = ({ data, error }: Failure) => Number((data ?? error?.data)?.code) >= 4000;

/** The client connects again by itself, and subscribes again each time. */
export function connectToWebsocket(user_id: number): Unsubscribe {
  const client = new LiveClient(settings.APP_KEY, {
    cluster: '',
    wsHost: settings.WS_HOST,
    wsPort: Number(settings.WS_PORT),
    wssPort: Number(settings.WS_PORT),
    forceTLS: settings.WS_TLS,
    enabledTransports: ['ws'],
    pongTimeout: 10_000,
    channelAuthorization: {
      transport: 'ajax',
      endpoint: `${settings.API_URL}/broadcasting/auth`,
      headers: { Authorization: bearer(), 'Access-Control-Allow-Origin': '*' },
    },
  });
  const channel = client.subscribe(`${settings.APP_NAME}.Models.User.${user_id}`).bind_global(dispatchLiveEvent);

  let pause: ReturnType<typeof setTimeout> | undefined;
  let pauseMs = 1000;
  // After a refusal the client itself connects again without a pause, or never.
  client.connection.bind('error', (failure: Failure) => {
    if (!hasRefused(failure)) return;
    void Promise.resolve().then(() => client.disconnect()); // not at once: it sets its own timers after it has told
    if (pause) return;
    const reconnect = () => {
      pause = undefined;
      client.connect();
    };
    pause = setTimeout(reconnect, pauseMs * (0.5 + Math.random() / 2));
    pauseMs = Math.min(2 * pauseMs, MOST_MS);
  });

  // Not before the subscription stands: what is loaded at "connected" must leave no gap before the first event.
  channel.bind('pusher:subscription_succeeded', () => {
    pauseMs = 1000;
    connection.setState('connected');
  });
  client.connection.bind('state_change', ({ current }: { current: string }) => {
    if (current !== 'connected') connection.setState(current);
  });

  // A phone's timers stand still while it sleeps, so the client learns late that the line has died: it asks on the return.
  const stopFollowing = focusManager.subscribe((isFocused) => {
    // There is none while the client waits to connect again, which it does after the return.
    if (isFocused && client.connection.connection) client.connection['sendActivityCheck']();
  });

  return () => {
    stopFollowing();
    channel.unbind_all();
    client.connection.unbind_all();
    clearTimeout(pause);
    client.disconnect();
    connection.setState('connecting');
  };
}

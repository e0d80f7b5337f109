import { focusManager } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
import { bearer } from '@/core/api/api';
import { LiveClient } from '@/platform/liveClient';
import { settings } from '@/platform/settings';
import type { Unsubscribe } from '@/platform/unsubscribe';
import { dispatchLiveEvent } from './liveEvents';

/** The connection state, as named by the Pusher client. Events arrive only while it is "connected". */
export const connection = createStore(() => 'connecting');

export const isLive = () => connection.getState() === 'connected';

/** The longest pause between two attempts after a server has refused the connection, for example while it restarts. */
const MAX_PAUSE_MS = 60_000;

/** Codes from 4000 on are sent by the server. The client reports them in one of these two forms. */
type Failure = { data?: { code?: number }; error?: { data?: { code?: number } } };
const hasRefused = ({ data, error }: Failure) => Number((data ?? error?.data)?.code) >= 4000;

/** Connects to the user's channel. The client reconnects and subscribes again automatically. */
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

  let reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  let pauseMs = 1000;
  // After a refusal the client itself would reconnect without a pause, or never.
  client.connection.bind('error', (failure: Failure) => {
    if (!hasRefused(failure)) return;
    void Promise.resolve().then(() => client.disconnect()); // deferred: the client sets timers after this event
    if (reconnectTimer) return;
    const reconnect = () => {
      reconnectTimer = undefined;
      client.connect();
    };
    // Random, so that not all phones reconnect at the same moment.
    reconnectTimer = setTimeout(reconnect, pauseMs * (0.5 + Math.random() / 2));
    pauseMs = Math.min(2 * pauseMs, MAX_PAUSE_MS);
  });

  // The state "connected" causes a reload. If it was set before the subscription, events between the two would be lost.
  channel.bind('pusher:subscription_succeeded', () => {
    pauseMs = 1000;
    connection.setState('connected');
  });
  client.connection.bind('state_change', ({ current }: { current: string }) => {
    if (current !== 'connected') connection.setState(current);
  });

  // Timers stop while the phone sleeps, so the client would notice a dead connection late. So check it on return.
  const stopFollowing = focusManager.subscribe((isFocused) => {
    // While the client waits to reconnect there is no connection, and it reconnects by its own timer.
    if (isFocused && client.connection.connection) client.connection['sendActivityCheck']();
  });

  return () => {
    stopFollowing();
    channel.unbind_all();
    client.connection.unbind_all();
    clearTimeout(reconnectTimer);
    client.disconnect();
    connection.setState('connecting');
  };
}

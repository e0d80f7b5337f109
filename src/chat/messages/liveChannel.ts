import { createStore } from 'zustand/vanilla';
import { bearer } from '@/core/api/api';
import { LiveClient } from '@/platform/liveClient';
import type { Remove } from '@/platform/remove';
import { settings } from '@/platform/settings';
import { tellLiveEvent } from './liveEvents';

/** As the channel's client names it. Only "connected" brings events. */
export const connection = createStore(() => 'connecting');

export const isLive = () => connection.getState() === 'connected';

/** The client connects again by itself, and subscribes again each time. */
export function connectToWebsocket(user_id: number): Remove {
  const client = new LiveClient(settings.APP_KEY, {
    cluster: '',
    wsHost: settings.WS_HOST,
    wsPort: Number(settings.WS_PORT),
    wssPort: Number(settings.WS_PORT),
    forceTLS: settings.WS_TLS,
    enabledTransports: ['ws'],
    channelAuthorization: {
      transport: 'ajax',
      endpoint: `${settings.API_URL}/broadcasting/auth`,
      headers: { Authorization: bearer(), 'Access-Control-Allow-Origin': '*' },
    },
  });
  const channel = client.subscribe(`${settings.APP_NAME}.Models.User.${user_id}`).bind_global(tellLiveEvent);

  // Not before the subscription stands: what is loaded at "connected" must leave no gap before the first event.
  channel.bind('pusher:subscription_succeeded', () => connection.setState('connected'));
  client.connection.bind('state_change', ({ current }: { current: string }) => {
    if (current !== 'connected') connection.setState(current);
  });

  return () => {
    channel.unbind_all();
    client.disconnect();
    connection.setState('connecting');
  };
}

import { settings } from '@/platform/settings';
import { session } from '../session/session';
import { sendPushToUser } from './sendPushToUser';

let posted: unknown[];

/** Simulates the server's answers about the receiver, and a push service that records the messages. */
function simulateReceiver(info: object, profile: object = { success: true }) {
  posted = [];
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  globalThis.fetch = (async (address: string, { body }: RequestInit) => {
    if (address.startsWith(settings.outside.push)) posted.push(JSON.parse(String(body)));
    return { status: 200, text: async () => JSON.stringify(address.includes('profile-details') ? profile : info) };
  }) as unknown as typeof fetch;
}

it.each([
  ['fr', 'Ben a voté', '/opinion/select/0/12'],
  ['en', 'Ben voted', undefined],
])('sends a push in the receiver’s language: %s', async (user_lang_session, title, path) => {
  simulateReceiver({
    success: true,
    user_notif_token: { user_notif_token: 'phone' },
    user_lang: { user_lang_session },
  });
  await sendPushToUser(4, (inLanguage) => ({ title: `Ben ${inLanguage('a voté', 'voted')}`, path }));
  expect(posted).toEqual([
    {
      to: 'phone',
      title,
      body: 'Vous avez une intéraction sur votre opinion',
      sound: 'default',
      priority: 'high',
      channelId: 'default',
      badge: 0,
      data: { url: path ? settings.WEB_URL + path : '' },
    },
  ]);
});

it.each([
  ['BLOCKED', 0], // the receiver has blocked the sender
  ['SUSPENDED', 1],
])('if the receiver’s profile answers %s, %i pushes are sent', async (type, count) => {
  const info = { success: true, user_notif_token: { user_notif_token: 'phone' } };
  simulateReceiver(info, { success: false, type });
  await sendPushToUser(4, () => ({}));
  expect(posted).toHaveLength(count);
});

it('sends nothing to a user without a device', async () => {
  simulateReceiver({
    success: false,
    user_notif_token: { user_notif_token: '' },
    user_lang: { user_lang_session: 'fr' },
  });
  await sendPushToUser(4, () => ({}));
  expect(posted).toEqual([]);
});

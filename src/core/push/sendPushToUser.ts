import { settings } from '@/platform/settings';
import { call } from '../api/call';
import { callOutside } from '../api/callOutside';
import type { PushTokenInfo } from '../records/notifications';

export type PushText = {
  title?: string;
  body?: string;
  /** What a tap opens: `/profiles/user/12`. */
  path?: string;
};

/** What the push service takes. */
export type PushMessage = {
  to: string;
  title: string;
  body: string;
  sound: 'default';
  priority: 'high';
  /** Android's, made by `preparePushChannel`. */
  channelId: 'default';
  badge: 0;
  data: { url: string };
};

type InLanguage = (french: string, english: string) => string;

/** To somebody whose device token an answer has told. Never rejects. */
export async function postPush(token: string, { title, body, path }: PushText): Promise<void> {
  if (!token) return;
  const message: PushMessage = {
    to: token,
    title: title ?? 'Vokari',
    body: body ?? 'Vous avez une intéraction sur votre opinion',
    sound: 'default',
    priority: 'high',
    channelId: 'default',
    badge: 0,
    data: { url: path ? settings.WEB_URL + path : '' },
  };
  await callOutside(`${settings.outside.push}/--/api/v2/push/send`, {
    method: 'POST',
    headers: { accept: 'application/json', 'content-type': 'application/json' },
    body: JSON.stringify(message),
  }).catch(() => {}); // what the push was about has happened all the same
}

/**
 * Tells another user what has just been done, in the language of that user. Nobody waits for it, and it never rejects.
 *
 *     void sendPushToUser(user_id, (inLanguage) => ({
 *       title: `${name} ${inLanguage('a vu votre profil.', 'saw your profile.')}`,
 *       path: `/profiles/user/${me}`,
 *     }));
 */
export async function sendPushToUser(user_id: number, word: (inLanguage: InLanguage) => PushText): Promise<void> {
  try {
    const { user_notif_token, user_lang } = await call<PushTokenInfo>(`api/user/get-notifications-token/${user_id}`);
    const isFrench = user_lang?.user_lang_session === 'fr';
    await postPush(
      user_notif_token.user_notif_token,
      word((french, english) => (isFrench ? french : english)),
    );
  } catch {
    // no device, or no answer
  }
}

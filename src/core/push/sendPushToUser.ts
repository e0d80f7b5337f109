import { logBug } from '@/async/logBug';
import { settings } from '@/platform/settings';
import { isRefused } from '../api/ApiFailure';
import { call } from '../api/call';
import { callOutside } from '../api/callOutside';
import type { PushTokenInfo } from '../records/notifications';
import type { ProfileDetailsAnswer, ProfileRefusal } from '../records/profile';

export type PushText = {
  title?: string;
  body?: string;
  /** The path that a tap opens, such as `/profiles/user/12`. */
  path?: string;
};

/** The format of the push service. */
export type PushMessage = {
  to: string;
  title: string;
  body: string;
  sound: 'default';
  priority: 'high';
  /** The Android channel that `preparePushChannel` creates. */
  channelId: 'default';
  badge: 0;
  data: { url: string };
};

/** For senders without a text. It is the same for all receivers. */
const DEFAULT_TEXT = { title: 'Vokari', body: 'Vous avez une intéraction sur votre opinion' };

type InLanguage = (french: string, english: string) => string;

/** Sends a push to a device. Never rejects. */
export async function postPush(token: string | undefined, { title, body, path }: PushText): Promise<void> {
  if (!token) return;
  const message: PushMessage = {
    to: token,
    title: title ?? DEFAULT_TEXT.title,
    body: body ?? DEFAULT_TEXT.body,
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
  }).catch(logBug); // a lost push must not make the action look failed
}

/** Whether the user has blocked the signed-in user. False if the request fails. */
const hasBlockedMe = (user_id: number) =>
  call<ProfileDetailsAnswer>(`api/profile/user-profile-details/${user_id}`).then(
    () => false,
    (failure: unknown) => isRefused(failure) && (failure.answer as ProfileRefusal).type === 'BLOCKED',
  );

/**
 * Sends a push to another user, in that user's language, unless that user has blocked the sender. Never rejects.
 *
 *     void sendPushToUser(user_id, (inLanguage) => ({
 *       title: `${name} ${inLanguage('a vu votre profil.', 'saw your profile.')}`,
 *       path: `/profiles/user/${me}`,
 *     }));
 */
export async function sendPushToUser(user_id: number, textIn: (inLanguage: InLanguage) => PushText): Promise<void> {
  try {
    const [{ user_notif_token, user_lang }, isBlocked] = await Promise.all([
      call<PushTokenInfo>(`api/user/get-notifications-token/${user_id}`),
      hasBlockedMe(user_id),
    ]);
    if (isBlocked) return; // the receiver's phone shows every push, so none may be sent
    const isFrench = user_lang?.user_lang_session === 'fr';
    await postPush(
      user_notif_token?.user_notif_token,
      textIn((french, english) => (isFrench ? french : english)),
    );
  } catch (failure) {
    logBug(failure); // without the receiver's token there is no push
  }
}

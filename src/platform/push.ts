import {
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  AndroidImportance,
  AndroidNotificationPriority,
  dismissAllNotificationsAsync,
  getExpoPushTokenAsync,
  getLastNotificationResponse,
  type Notification,
  type NotificationResponse,
  registerTaskAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
  unregisterForNotificationsAsync,
} from 'expo-notifications';
import { defineTask } from 'expo-task-manager';
import type { Unsubscribe } from './unsubscribe';
import { settings } from './settings';

/** What the app needs to know of a push: the link that it carries. */
export type Push = { url: string | null };

const task = 'NOTIFICATION-HANDLER-TASK';

/**
 * Call it when the program loads: a push may start the program without a screen, and then the task must be there. While
 * the app is open, what `isSeen` knows to be on screen is not told again.
 */
export function presentPushes(isSeen: (push: Push) => boolean): void {
  setNotificationHandler({
    async handleNotification(notification) {
      const isNews = !isSeen(pushOf(notification));
      return {
        shouldShowBanner: isNews,
        shouldShowList: isNews,
        shouldPlaySound: isNews,
        shouldSetBadge: false,
        priority: AndroidNotificationPriority.MAX,
      };
    },
  });
  defineTask(task, async () => {}); // the system shows the push itself
  registerTaskAsync(task).catch(() => {}); // a phone without push services
}

/** Android shows pushes by channel; it keeps what the user has changed there. */
export async function preparePushChannel(): Promise<void> {
  await setNotificationChannelAsync('default', {
    name: 'default',
    importance: AndroidImportance.MAX,
    vibrationPattern: [0, 250, 250, 250],
    lightColor: '#FF231F7C',
  });
}

let ended: Promise<unknown> = Promise.resolve();

/**
 * Registers the phone, and tells where pushes to it go. Null without a push project; rejects when the push service
 * can't be reached.
 */
export async function registerPush(): Promise<string | null> {
  const projectId = settings.PUSH_PROJECT_ID;
  if (!projectId) return null;
  await ended; // it would take the new registration with it
  // Without an address the library would register the phone anew at each start, also after signing out.
  const { data } = await getExpoPushTokenAsync({ projectId, baseUrl: 'https://exp.host/--/api/v2/' });
  return data || null;
}

/** Nothing more arrives until the phone is registered again, and what has arrived leaves the system's list. */
export function unregisterPush(): void {
  const dismiss = () => dismissAllNotificationsAsync().catch(() => {});
  void dismiss();
  ended = unregisterForNotificationsAsync().then(dismiss, () => {});
}

let told: string | undefined;

/** Each tap once, whichever way it is heard of: the library repeats the last one to whoever asks or listens anew. */
function pushOfTap({ notification }: NotificationResponse): Push | null {
  const { identifier } = notification.request;
  if (identifier === told) return null;
  told = identifier;
  return pushOf(notification);
}

/** The tap that has opened the app, if it was one. Android may close the screen alone and keep the program running. */
export async function pushTappedAtStart(): Promise<Push | null> {
  const tap = getLastNotificationResponse();
  return tap && pushOfTap(tap);
}

/** Taps while the app is open. */
export function onPushTapped(listener: (push: Push) => void): Unsubscribe {
  const subscription = addNotificationResponseReceivedListener((tap) => {
    const push = pushOfTap(tap);
    if (push) listener(push);
  });
  return () => subscription.remove();
}

/** Pushes that arrive while the app is open. */
export function onPushReceived(listener: (push: Push) => void): Unsubscribe {
  const subscription = addNotificationReceivedListener((notification) => listener(pushOf(notification)));
  return () => subscription.remove();
}

function pushOf({ request }: Notification): Push {
  const url = request.content.data?.url;
  return { url: typeof url === 'string' && url !== '' ? url : null };
}

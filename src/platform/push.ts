import {
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  AndroidImportance,
  AndroidNotificationPriority,
  getExpoPushTokenAsync,
  getLastNotificationResponse,
  type Notification,
  type NotificationResponse,
  registerTaskAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';
import { defineTask } from 'expo-task-manager';
import type { Remove } from './remove';
import { settings } from './settings';

/** What the app needs to know of a push: the link that it carries. */
export type Push = { url: string | null };

const task = 'NOTIFICATION-HANDLER-TASK';

/** Call it when the program loads: a push may start the program without a screen, and then the task must be there. */
export function presentPushes(): void {
  setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: false,
      priority: AndroidNotificationPriority.MAX,
    }),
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

/** Where pushes to this phone go. Null without a push project; rejects when the push service can't be reached. */
export async function pushToken(): Promise<string | null> {
  const projectId = settings.PUSH_PROJECT_ID;
  if (!projectId) return null;
  const { data } = await getExpoPushTokenAsync({ projectId });
  return data || null;
}

/** The tap that launched the program, read once: later the library would answer with later taps. */
let launch: { tap: NotificationResponse | null; told: boolean } | undefined;
const launching = () => (launch ??= { tap: getLastNotificationResponse(), told: false });

/** Answers the tap once only, so that a screen that fails is not opened again when the app starts over. */
export async function pushTappedAtStart(): Promise<Push | null> {
  const start = launching();
  if (!start.tap || start.told) return null;
  start.told = true;
  return pushOf(start.tap.notification);
}

/** Taps while the program runs. */
export function onPushTapped(listener: (push: Push) => void): Remove {
  const atStart = launching().tap?.notification.request.identifier;
  const subscription = addNotificationResponseReceivedListener(({ notification }) => {
    if (notification.request.identifier !== atStart) listener(pushOf(notification)); // the library tells that one too
  });
  return () => subscription.remove();
}

/** Pushes that arrive while the app is open. */
export function onPushReceived(listener: (push: Push) => void): Remove {
  const subscription = addNotificationReceivedListener((notification) => listener(pushOf(notification)));
  return () => subscription.remove();
}

function pushOf({ request }: Notification): Push {
  const url = request.content.data?.url;
  return { url: typeof url === 'string' && url !== '' ? url : null };
}

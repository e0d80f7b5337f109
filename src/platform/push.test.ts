import type { NotificationResponse } from 'expo-notifications';
import { unregisterPush, onPushTapped, pushTappedAtStart, registerPush } from './push';

/** As the library does: it keeps the last tap for whoever asks, and tells it to whoever listens. */
let mockLast: NotificationResponse | null = null;
const mockListeners = new Set<(tap: NotificationResponse) => void>();

let mockToken = 'first';
let mockUnregister: () => void;

jest.mock('./settings', () => ({ settings: { PUSH_PROJECT_ID: 'project' } }));
jest.mock('expo-notifications', () => ({
  getExpoPushTokenAsync: async () => ({ data: mockToken }),
  unregisterForNotificationsAsync: () =>
    new Promise<void>((resolve) => {
      mockUnregister = () => {
        mockToken = 'second';
        resolve();
      };
    }),
  dismissAllNotificationsAsync: async () => {},
  getLastNotificationResponse: () => mockLast,
  addNotificationResponseReceivedListener(listener: (tap: NotificationResponse) => void) {
    mockListeners.add(listener);
    return { remove: () => mockListeners.delete(listener) };
  },
}));

function tap(url: string) {
  const request = { identifier: url, content: { data: { url } } };
  mockLast = { notification: { request } } as unknown as NotificationResponse;
  mockListeners.forEach((listener) => listener(mockLast!));
}

it('tells each tap once, whether it starts the program, finds it open or opens its closed screen', async () => {
  const told: (string | null | undefined)[] = [];
  async function openScreen() {
    told.push((await pushTappedAtStart())?.url);
    return onPushTapped(({ url }) => told.push(url));
  }
  tap('/first');
  const closeScreen = await openScreen();
  mockListeners.forEach((listener) => listener(mockLast!)); // the library tells the first one to listeners too
  tap('/second');
  closeScreen();
  tap('/third');
  (await openScreen())();
  await openScreen();
  expect(told).toEqual(['/first', '/second', '/third', undefined]);
});

it('registers the phone for the next account only once it is free of the one before', async () => {
  expect(await registerPush()).toBe('first');
  unregisterPush();
  const next = registerPush();
  setTimeout(() => mockUnregister());
  expect(await next).toBe('second');
});

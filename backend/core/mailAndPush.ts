import type { State } from '../state';

/** Prints a mail, since it may contain a code, and stores it for `GET dev/mails`. */
export function mail(state: State, to: string, subject: string, body: string): void {
  state.mails.push({ to, subject, body, at: state.clock.now() });
  console.log(`Mail to ${to}: ${subject}: ${body}`);
}

/** Stores a push notification for `GET outside/push`. Does nothing if the user has no device. */
export function push(state: State, userId: number, message: { title: string; body: string; url: string }): void {
  const to = state.users.get(userId)?.device_token;
  if (!to) return;
  const { title, body, url } = message;
  state.pushes.push({
    to,
    title,
    body,
    sound: 'default',
    priority: 'high',
    badge: null,
    data: { url },
    at: state.clock.now(),
  });
}

export function isEmailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
}

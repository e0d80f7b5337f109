import { NavigationContext } from '@react-navigation/native';
import { focusManager } from '@tanstack/react-query';
import { use, useCallback, useSyncExternalStore } from 'react';

const SECOND = 1000;

type Subscriber = { update: () => void; until: number };

const subscribers = new Set<Subscriber>();
let timer: ReturnType<typeof setTimeout> | undefined;
let now = 0;

/**
 * Runs at each full second, so that a countdown skips no number. It reads the clock instead of counting, since a phone
 * may pause timers.
 */
function tick() {
  clearTimeout(timer);
  timer = undefined;
  if (!focusManager.isFocused()) return;
  now = Date.now();
  const updated = [...subscribers]; // includes those that end now: they still have to show the end
  for (const subscriber of updated) if (now >= subscriber.until) subscribers.delete(subscriber);
  if (subscribers.size > 0) timer = setTimeout(tick, SECOND - (now % SECOND));
  updated.forEach(({ update }) => update());
}

focusManager.subscribe(tick);

/**
 * The time of the last tick, so that all components render the same time. After a pause of the timer, the current time.
 */
function currentTime() {
  if (timer === undefined && Math.abs(Date.now() - now) >= SECOND) now = Date.now();
  return now;
}

function start(subscriber: Subscriber) {
  subscribers.add(subscriber);
  if (timer === undefined) tick();
  else subscriber.update();
}

function stop(subscriber: Subscriber) {
  subscribers.delete(subscriber);
  if (subscribers.size > 0) return;
  clearTimeout(timer);
  timer = undefined;
}

/**
 * Returns the result of `read` for the current time, and re-renders only when the result changes. The whole app shares
 * one timer. It pauses for hidden screens, in the background, and after `until`.
 *
 *     const age = useClock((now) => shortAge(com_date_created, now));
 */
export function useClock<Value extends string | number | boolean>(
  read: (now: number) => Value,
  until = Infinity,
): Value {
  const navigation = use(NavigationContext);
  const subscribe = useCallback(
    (update: () => void) => {
      const subscriber = { update, until };
      const pause = () => stop(subscriber);
      if (navigation?.isFocused() ?? true) start(subscriber);
      const subscriptions = [
        navigation?.addListener('focus', () => start(subscriber)),
        navigation?.addListener('blur', pause),
        pause,
      ];
      return () => subscriptions.forEach((unsubscribe) => unsubscribe?.());
    },
    [navigation, until],
  );
  return useSyncExternalStore(subscribe, () => read(currentTime()));
}

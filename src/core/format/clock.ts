import { NavigationContext } from '@react-navigation/native';
import { focusManager } from '@tanstack/react-query';
import { use, useCallback, useSyncExternalStore } from 'react';

const SECOND = 1000;

type Watcher = { redraw: () => void; until: number };

const watchers = new Set<Watcher>();
let timer: ReturnType<typeof setTimeout> | undefined;
let now = 0;

/** On the full second, so that no figure is skipped. Time is read, never counted: a phone stops timers as it likes. */
function tick() {
  clearTimeout(timer);
  timer = undefined;
  if (!focusManager.isFocused()) return;
  now = Date.now();
  const told = [...watchers];
  for (const watcher of told) if (now >= watcher.until) watchers.delete(watcher);
  if (watchers.size > 0) timer = setTimeout(tick, SECOND - (now % SECOND));
  told.forEach(({ redraw }) => redraw());
}

focusManager.subscribe(tick);

/** The same for all that is drawn together, and fresh also when the clock has rested. */
function time() {
  if (timer === undefined && Math.abs(Date.now() - now) >= SECOND) now = Date.now();
  return now;
}

function watch(watcher: Watcher) {
  watchers.add(watcher);
  if (timer === undefined) tick();
  else watcher.redraw();
}

function unwatch(watcher: Watcher) {
  watchers.delete(watcher);
  if (watchers.size > 0) return;
  clearTimeout(timer);
  timer = undefined;
}

/**
 * What `read` makes of the time; the caller is redrawn only when that changes. One timer serves the whole app, and it
 * rests for a screen out of view, in the background, and from `until` on.
 *
 *     const age = useClock((now) => shortAge(com_date_created, now));
 */
export function useClock<Value extends string | number | boolean>(
  read: (now: number) => Value,
  until = Infinity,
): Value {
  const navigation = use(NavigationContext);
  const subscribe = useCallback(
    (redraw: () => void) => {
      const watcher = { redraw, until };
      const stop = () => unwatch(watcher);
      if (navigation?.isFocused() ?? true) watch(watcher);
      const ends = [
        navigation?.addListener('focus', () => watch(watcher)),
        navigation?.addListener('blur', stop),
        stop,
      ];
      return () => ends.forEach((end) => end?.());
    },
    [navigation, until],
  );
  return useSyncExternalStore(subscribe, () => read(time()));
}

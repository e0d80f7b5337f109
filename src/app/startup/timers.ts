import { focusManager } from '@tanstack/react-query';
import { AppState } from 'react-native';

/** Pauses `runEvery` and all queries while the app is in the background. Call this once, when the app starts. */
export function pauseInBackground() {
  focusManager.setEventListener((setFocused) => {
    const subscription = AppState.addEventListener('change', (state) => setFocused(state !== 'background'));
    return () => subscription.remove();
  });
}

/** Calls `run` at each interval until the signal aborts. If calls were missed in the background, one follows on return. */
export function runEvery(ms: number, run: () => unknown, signal: AbortSignal) {
  let hasMissedCall = false;
  const tick = () => {
    const isPaused = !focusManager.isFocused();
    hasMissedCall = isPaused;
    if (!isPaused) run();
  };
  const timer = setInterval(tick, ms);
  const stopFollowing = focusManager.subscribe((isFocused) => {
    if (isFocused && hasMissedCall) tick();
  });
  signal.addEventListener('abort', () => {
    clearInterval(timer);
    stopFollowing();
  });
}

import { focusManager } from '@tanstack/react-query';
import { AppState } from 'react-native';

/** Lets timers and queries rest while the app is in the background. Call it once, when the app starts. */
export function pauseInBackground() {
  focusManager.setEventListener((setFocused) => {
    const subscription = AppState.addEventListener('change', (state) => setFocused(state !== 'background'));
    return () => subscription.remove();
  });
}

/** Runs at each interval until the signal ends. What fell due in the background runs once, on the way back. */
export function runEvery(ms: number, run: () => unknown, signal: AbortSignal) {
  let isDue = false;
  const tick = () => {
    isDue = !focusManager.isFocused();
    if (!isDue) run();
  };
  const timer = setInterval(tick, ms);
  const stopFollowing = focusManager.subscribe((isFocused) => {
    if (isFocused && isDue) tick();
  });
  signal.addEventListener('abort', () => {
    clearInterval(timer);
    stopFollowing();
  });
}

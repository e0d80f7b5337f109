import type { GestureResponderEvent } from 'react-native';

/** The click that follows a touch comes before any other of these events. */
const EVENTS = ['click', 'pointerdown', 'keydown'] as const;

/** A browser also fires a click after a touch. The click presses buttons there, so it is cancelled too. */
export function refuseTouch(event: GestureResponderEvent) {
  event.stopPropagation();
  const onNextEvent = (next: Event) => {
    EVENTS.forEach((type) => window.removeEventListener(type, onNextEvent, true));
    if (next.type !== 'click') return; // the touch caused no click
    next.stopPropagation();
    next.preventDefault();
  };
  EVENTS.forEach((type) => window.addEventListener(type, onNextEvent, true));
}

/** A browser presses texts by clicks, which `refuseTouch` cancels. */
export const unlessRefused = {};

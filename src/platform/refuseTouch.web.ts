import type { GestureResponderEvent } from 'react-native';

const ends = ['click', 'pointerdown', 'keydown'] as const;

/** A browser also fires a click after a touch. The click presses buttons there, so it is cancelled too. */
export function refuseTouch(event: GestureResponderEvent) {
  event.stopPropagation();
  const end = (next: Event) => {
    ends.forEach((type) => window.removeEventListener(type, end, true));
    if (next.type !== 'click') return;
    next.stopPropagation();
    next.preventDefault();
  };
  ends.forEach((type) => window.addEventListener(type, end, true));
}

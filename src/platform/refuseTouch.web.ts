import type { GestureResponderEvent } from 'react-native';

const ends = ['click', 'pointerdown', 'keydown'] as const;

/** A browser makes a click of the touch as well, which is what presses there. */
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

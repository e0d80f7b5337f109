import type { GestureResponderEvent } from 'react-native';

/** Call it while React Native looks for the responder of a touch: then no control receives the touch. */
export const refuseTouch = (event: GestureResponderEvent) => event.stopPropagation();

/** For texts that can be pressed. React Native itself asks them even after `refuseTouch`. Tests pass no event. */
export const unlessRefused = {
  onStartShouldSetResponder: (event?: GestureResponderEvent) => !event?.isPropagationStopped(),
};

import type { GestureResponderEvent } from 'react-native';

/** Call it while React Native looks for the responder of a touch: then no view receives the touch. */
export const refuseTouch = (event: GestureResponderEvent) => event.stopPropagation();

import type { GestureResponderEvent } from 'react-native';

/** Called while the views are asked which of them takes a touch: none does. */
export const refuseTouch = (event: GestureResponderEvent) => event.stopPropagation();

import { onSystemWindowClosed } from '@/platform/systemWindow';

export const DOUBLE_TAP_MS = 500;
/** A touch that is handled this long after a system window was closed isn't a second tap, whatever its timestamp. */
const MAX_HANDLING_DELAY_MS = 2000;

/** When a window of the system was closed, perhaps by a tap. The app doesn't know where that tap was. */
let systemTapAt = -Infinity;
export const lastSystemTapAt = () => systemTapAt;

onSystemWindowClosed((msAgo) => {
  systemTapAt = performance.now() - msAgo;
});

/** `performance.now()` minus the event's timestamp, at the last touch. It is larger if the app was busy. */
let clockDifference = Infinity;

/** Converts the event's timestamp to the clock of `performance.now()`. A busy app handles a touch long after it. */
function touchTimeOf(downAt: number, handledAt: number) {
  const touchTime = Math.min(handledAt, downAt + clockDifference);
  clockDifference = handledAt - downAt;
  return touchTime;
}

/** Whether this is the second tap of a double tap whose first tap closed a window of the system. */
export function followsSystemTap(downAt: number) {
  const handledAt = performance.now();
  const tappedAt = touchTimeOf(downAt, handledAt);
  const isSecond = tappedAt - systemTapAt < DOUBLE_TAP_MS && handledAt - systemTapAt < MAX_HANDLING_DELAY_MS;
  if (isSecond) systemTapAt = tappedAt; // so that a third quick tap is ignored too
  return isSecond;
}

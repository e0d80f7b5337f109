import type { GestureResponderEvent, View } from 'react-native';
import { refuseTouch } from '@/platform/refuseTouch';
import { onSystemWindowClosed } from '@/platform/systemWindow';

/**
 * Some people double-tap every button. If the first tap changes the screen, the second would press another button: the
 * first tap closes a dialog, the second presses "Delete" behind it. So a second tap soon after the first and near it is
 * ignored, unless it hits the same control, or the first control is still where it was.
 */
const DOUBLE_TAP_MS = 500;
const DOUBLE_TAP_DISTANCE = 50;
/** A control or finger that has moved less than this counts as not moved. */
const MOVE_TOLERANCE = 10;
/** How long a new screen ignores taps on buttons that publish or cost money. */
const EARLY_TAP_MS = 1000;
/** Smaller views are icons or texts, which may re-mount inside a control that stays. */
const SMALLEST_CONTROL = 40;

/** The view under the finger, on phones and in browsers. React Native's types lack these members. */
type HostView = {
  /** Views with the same id count as one control. For buttons that people tap repeatedly, such as "next story". */
  id: string;
  isConnected: boolean;
  parentElement: HostView | null;
  contains(other: HostView): boolean;
  getBoundingClientRect(): { x: number; y: number; width: number; height: number };
};

type Point = { x: number; y: number };
type Tap = Point & {
  /** The event's timestamp. An ignored tap updates it, so that a third quick tap is ignored too. */
  downAt: number;
  /** When the app handled the touch, by `performance.now()`. That clock differs from the event's. */
  handledAt: number;
  control: HostView;
  /** The centre of the control when it was tapped. */
  center: Point;
  label?: string;
};

const areNear = (a: Point, b: Point, distance: number) => Math.hypot(a.x - b.x, a.y - b.y) < distance;

function centerOf(view: HostView): Point {
  const { x, y, width, height } = view.getBoundingClientRect();
  return { x: x + width / 2, y: y + height / 2 };
}

/** The control that contains the touched view. It is found by its size, which also works for controls of libraries. */
function controlAround(view: HostView): HostView {
  const { width, height } = view.getBoundingClientRect();
  const isPart = Math.min(width, height) < SMALLEST_CONTROL;
  return isPart && view.parentElement ? controlAround(view.parentElement) : view;
}

let lastTap: Tap | undefined;
/** The tap before the current one, if both may be one double tap. */
let firstTap: Tap | undefined;

let viewChangedAt = -EARLY_TAP_MS;
/** Call it when another screen, a sheet or a dialog appears. */
export function noteNewView() {
  viewChangedAt = performance.now();
}

let touchedAt = -Infinity;
/** True until the user touches the screen, sheet or dialog that appeared last. */
export const isScreenUntouched = () => touchedAt <= viewChangedAt;

let layoutShiftedAt = -DOUBLE_TAP_MS;
/** Call it when content is inserted into the visible screen. Then taps are ignored for half a second. */
export function noteLayoutShift() {
  layoutShiftedAt = performance.now();
}

/** When a window of the system was closed, perhaps by a tap. The app doesn't know where that tap was. */
let systemTapAt = -DOUBLE_TAP_MS;
/** `performance.now()` minus the event's timestamp, at the last touch. It is larger if the app was busy. */
let clockGap = Infinity;
/** A touch that is handled this long after a system window was closed isn't a second tap, whatever its timestamp. */
const LATEST_MS = 2000;

function followsSystemTap(downAt: number) {
  const handledAt = performance.now();
  const tappedAt = Math.min(handledAt, downAt + clockGap);
  clockGap = handledAt - downAt;
  const isSecond = tappedAt - systemTapAt < DOUBLE_TAP_MS && handledAt - systemTapAt < LATEST_MS;
  if (isSecond) systemTapAt = tappedAt;
  return isSecond;
}

// This doesn't call `noteNewView`: the user has already seen the screen behind the system's window.
onSystemWindowClosed((msAgo) => {
  systemTapAt = performance.now() - msAgo;
});

const hasMovedOrGone = ({ handledAt, control, center }: Tap) =>
  viewChangedAt > handledAt || !control.isConnected || !areNear(centerOf(control), center, MOVE_TOLERANCE);

function ignoreTap(event: GestureResponderEvent) {
  if (firstTap) lastTap = { ...firstTap, downAt: event.nativeEvent.timestamp };
  refuseTouch(event);
}

/** Forgets the last tap if the finger has moved, since that was a scroll. Android cancels such a touch, iOS ends it. */
function forgetScroll({ nativeEvent }: GestureResponderEvent) {
  const { pageX: x, pageY: y } = nativeEvent.changedTouches[0]!; // in a browser it isn't an array
  if (lastTap && !areNear(lastTap, { x, y }, MOVE_TOLERANCE)) lastTap = undefined;
}

/** Props for the root view of the app. Its capture handler runs before those of the touched views. */
export const doubleTapGuard = {
  onStartShouldSetResponderCapture(event: GestureResponderEvent) {
    const { pageX: x, pageY: y, timestamp: downAt } = event.nativeEvent;
    touchedAt = performance.now();
    if (followsSystemTap(downAt) || touchedAt - layoutShiftedAt < DOUBLE_TAP_MS) {
      refuseTouch(event);
      return false;
    }
    const touched = event.target as unknown as HostView;
    const control = controlAround(touched);
    const isDoubleTap =
      lastTap && downAt - lastTap.downAt < DOUBLE_TAP_MS && areNear(lastTap, { x, y }, DOUBLE_TAP_DISTANCE);
    firstTap = isDoubleTap ? lastTap : undefined;
    const isSameControl =
      firstTap && (firstTap.control.contains(touched) || (!!control.id && control.id === firstTap.control.id));
    if (firstTap && !isSameControl && hasMovedOrGone(firstTap)) ignoreTap(event);
    else lastTap = { x, y, downAt, handledAt: performance.now(), control, center: centerOf(control) };
    return false;
  },
  onTouchEnd: forgetScroll,
  onTouchCancel: forgetScroll,
};

type TouchedControl = {
  /**
   * Not the event's `currentTarget`: on a phone it is null in the capture phase, though not in a browser. So test touch
   * handling on a phone, not with clicks in a browser.
   */
  view: View | null;
  /**
   * The accessibility label. If the part before the first comma changes, the view has become a different button. The
   * rest is only state: "Like, 3" and "Like, 4" are the same button.
   */
  label: string | undefined;
  isDisabled: boolean;
  /** The button publishes or costs money: ignore taps in the first second of a new screen. */
  ignoresEarlyTaps: boolean;
};

/** Every control of the app calls this in the capture phase of a touch. */
export function handleControlTouch(event: GestureResponderEvent, touched: TouchedControl) {
  const { view, label = '', isDisabled, ignoresEarlyTaps } = touched;
  if (!lastTap || !view) return false;
  const control = view as unknown as HostView;
  const name = label.split(',')[0];
  const hasChanged = firstTap?.control === control && (isDisabled || (firstTap.label ?? name) !== name);
  const isTooEarly = ignoresEarlyTaps && lastTap.handledAt - viewChangedAt < EARLY_TAP_MS;
  if (hasChanged || isTooEarly) ignoreTap(event);
  else lastTap = { ...lastTap, control, center: centerOf(control), label: name };
  return false;
}

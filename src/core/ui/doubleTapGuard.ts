import type { GestureResponderEvent, View } from 'react-native';
import { refuseTouch } from '@/platform/refuseTouch';
import { onSystemWindowGone } from '@/platform/systemWindow';

/**
 * Some people tap everything twice. The second tap is never meant for what has slipped under the finger: near the first
 * and soon after it, it does nothing unless it hits the same again, or a neighbour that has stayed in its place. Views
 * are asked only when a finger comes down; screen readers and keyboards have none.
 */
const SECOND_MS = 500;
const NEAR = 50;
const STAYED = 10;
const LOOK_MS = 1000;
/** Icons and lines of text are smaller, and may be drawn anew in a control that stays. */
const SMALLEST_CONTROL = 40;

/** What a touch hits, on phones and in browsers. React Native's types lack it. */
type Host = {
  /** Of a control that is meant to be tapped through whatever it turns to, though it is drawn anew there. */
  id: string;
  isConnected: boolean;
  parentElement: Host | null;
  contains(other: Host): boolean;
  getBoundingClientRect(): { x: number; y: number; width: number; height: number };
};

type Point = { x: number; y: number };
type Tap = Point & {
  /** When the finger came down; a third tap belongs to the first as well, and puts it off. */
  downAt: number;
  /** When it was heard of, which may be later: its clock is another one. */
  heardAt: number;
  host: Host;
  middle: Point;
  name?: string;
};

const areNear = (one: Point, other: Point, distance: number) => Math.hypot(one.x - other.x, one.y - other.y) < distance;

function middleOf(host: Host): Point {
  const { x, y, width, height } = host.getBoundingClientRect();
  return { x: x + width / 2, y: y + height / 2 };
}

/** Of controls that aren't ours too, such as the tabs. */
function aroundOf(host: Host): Host {
  const { width, height } = host.getBoundingClientRect();
  const isPart = Math.min(width, height) < SMALLEST_CONTROL;
  return isPart && host.parentElement ? aroundOf(host.parentElement) : host;
}

let current: Tap | undefined;
/** The one that the current one may be the second half of. */
let first: Tap | undefined;
let viewChangedAt = -LOOK_MS;

/** Another screen is in view, or something has come to stand over it. What was touched on a sheet goes with it. */
export function noteNewView() {
  viewChangedAt = performance.now();
}

let touchedAt = -Infinity;
/** Nobody aims yet at anything of what came into view last. */
export const isUntouched = () => touchedAt <= viewChangedAt;

let pushedAt = -SECOND_MS;
/** Something has come between what is in view: whoever touches it just then aimed at what stood there. */
export function noteLayoutShift() {
  pushedAt = performance.now();
}

/** The first tap was perhaps on a window of the system, nobody knows where. */
let unseenTapAt = -SECOND_MS;
/** What the app's clock was ahead of the touches' at the last one. A busy app hears of the next one later than that. */
let clockGap = Infinity;
const LATEST_MS = 2000;

function followsUnseenTap(downAt: number) {
  const heardAt = performance.now();
  const tappedAt = Math.min(heardAt, downAt + clockGap);
  clockGap = heardAt - downAt;
  const isSecond = tappedAt - unseenTapAt < SECOND_MS && heardAt - unseenTapAt < LATEST_MS;
  if (isSecond) unseenTapAt = tappedAt;
  return isSecond;
}

/** Not `noteNewView`: what lies beneath has been looked at before. */
onSystemWindowGone((msAgo) => {
  unseenTapAt = performance.now() - msAgo;
});

/** Not where it was hit, or no longer in view. */
const hasGone = ({ heardAt, host, middle }: Tap) =>
  viewChangedAt > heardAt || !host.isConnected || !areNear(middleOf(host), middle, STAYED);

function refuse(event: GestureResponderEvent) {
  if (first) current = { ...first, downAt: event.nativeEvent.timestamp };
  refuseTouch(event);
}

/** The finger has scrolled, and tapped nothing. Android calls it off then, and iOS doesn't. */
function forgetMoved({ nativeEvent }: GestureResponderEvent) {
  const { pageX: x, pageY: y } = nativeEvent.changedTouches[0]!; // in a browser it isn't an array
  if (current && !areNear(current, { x, y }, STAYED)) current = undefined;
}

/** For the view around the whole app, which hears of each touch before what is touched. */
export const doubleTapGuard = {
  onStartShouldSetResponderCapture(event: GestureResponderEvent) {
    const { pageX: x, pageY: y, timestamp: downAt } = event.nativeEvent;
    touchedAt = performance.now();
    if (followsUnseenTap(downAt) || touchedAt - pushedAt < SECOND_MS) {
      refuseTouch(event);
      return false;
    }
    const touched = event.target as unknown as Host;
    const host = aroundOf(touched);
    first = current && downAt - current.downAt < SECOND_MS && areNear(current, { x, y }, NEAR) ? current : undefined;
    const isSame = first && (first.host.contains(touched) || (!!host.id && host.id === first.host.id));
    if (first && !isSame && hasGone(first)) refuse(event);
    else current = { x, y, downAt, heardAt: performance.now(), host, middle: middleOf(host) };
    return false;
  },
  onTouchEnd: forgetMoved,
  onTouchCancel: forgetMoved,
};

type Control = {
  /** A phone's event does not tell it: there, `currentTarget` is null while views are asked whether they take a touch. */
  view: View | null;
  /** Another one tells that it has become another control in its place, up to the first comma: the rest is its state. */
  name: string | undefined;
  isOff: boolean;
  /** It costs money or publishes: it waits until a new screen can have been looked at. */
  ignoresEarlyTaps: boolean;
};

/** For each control, when it is touched. */
export function touchControl(event: GestureResponderEvent, { view, name = '', isOff, ignoresEarlyTaps }: Control) {
  if (!current || !view) return false;
  const host = view as unknown as Host;
  const what = name.split(',')[0];
  const hasChanged = first?.host === host && (isOff || (first.name ?? what) !== what);
  if (hasChanged || (ignoresEarlyTaps && current.heardAt - viewChangedAt < LOOK_MS)) refuse(event);
  else current = { ...current, host, middle: middleOf(host), name: what };
  return false;
}

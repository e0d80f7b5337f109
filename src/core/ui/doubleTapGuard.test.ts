import type { GestureResponderEvent, View } from 'react-native';
import { reportSystemWindowClosed } from '@/platform/systemWindow';
import { touchControl, noteNewView, doubleTapGuard } from './doubleTapGuard';

class Control {
  isConnected = true;
  isOff = false;
  ignoresEarlyTaps = false;
  id = '';
  constructor(
    public name: string,
    public y = 0,
    public size = 44,
    public parentElement?: Control,
  ) {}
  contains(other?: Control): boolean {
    return other === this || (!!other && this.contains(other.parentElement));
  }
  getBoundingClientRect() {
    return { x: 0, y: this.y, width: this.size, height: this.size };
  }
}

const like = new Control("J'aime, 3");
const next = new Control('Supprimer', 44);
let now = 0;

beforeEach(() => {
  now += 10_000;
  jest.spyOn(performance, 'now').mockImplementation(() => now);
  Object.assign(like, new Control("J'aime, 3"));
  Object.assign(next, new Control('Supprimer', 44));
});

/** Whether a touch so many milliseconds later may press the control. */
function touch(control: Control, after = 0, y = control.y + 22) {
  now += after;
  let isTaken = true;
  const event = {
    nativeEvent: { pageX: 22, pageY: y, timestamp: now },
    target: control,
    stopPropagation: () => (isTaken = false),
  } as unknown as GestureResponderEvent;
  doubleTapGuard.onStartShouldSetResponderCapture(event);
  if (isTaken && !control.parentElement) touchControl(event, { ...control, view: control as unknown as View });
  return isTaken;
}

test.each<[what: string, between: () => void, second: Control, isTaken: boolean]>([
  ['the same control', () => {}, like, true],
  ['the same one in another state', () => (like.name = "J'aime, 4, votre réaction"), like, true],
  ['the same one, moved along', () => (like.y = 20), like, true],
  ['a neighbour', () => {}, next, true],
  ['one that has become another', () => (like.name = 'Envoyer'), like, false],
  ['one that has become busy', () => (like.isOff = true), like, false],
  ['what took the place of one that has gone', () => (like.isConnected = false), next, false],
  ['what took the place of one that has moved', () => (like.y = -44), next, false],
  ['a new screen', noteNewView, next, false],
  ['the next story, of another person', () => ((like.isConnected = false), (like.id = next.id = 'next')), next, true],
])('a second tap on %s', (_what, between, second, isTaken) => {
  touch(like);
  now += 1;
  between();
  expect(touch(second, 449, 30)).toBe(isTaken);
});

test('half a second later, or elsewhere, a tap is a new one; a third quick one still belongs to the first', () => {
  const goneAfter = (first: Control) => {
    touch(first);
    first.isConnected = false;
  };
  goneAfter(like);
  expect(touch(next, 501)).toBe(true);

  like.isConnected = true;
  goneAfter(like);
  expect(touch(next, 100, 90)).toBe(true);

  like.isConnected = true;
  goneAfter(like);
  expect([touch(next, 300), touch(next, 300), touch(next, 300)]).toEqual([false, false, false]);
  expect(touch(next, 501)).toBe(true);
});

test('what costs money waits until a new screen has been looked at, wherever the finger was', () => {
  const pay = Object.assign(new Control('Payer', 600), { ignoresEarlyTaps: true });
  touch(like);
  noteNewView();
  expect([touch(pay, 900), touch(pay, 200)]).toEqual([false, true]);
});

test('a tap on a dialog of the system was a first one too, wherever it was', () => {
  const pay = Object.assign(new Control('Payer', 600), { ignoresEarlyTaps: true });
  reportSystemWindowClosed();
  expect([touch(next, 300), touch(pay, 300), touch(pay, 501)]).toEqual([false, false, true]);
  reportSystemWindowClosed(300);
  expect(touch(pay, 201)).toBe(true);
});

test('a finger that scrolls taps nothing', () => {
  touch(like);
  doubleTapGuard.onTouchEnd({ nativeEvent: { changedTouches: [{ pageX: 22, pageY: 60 }] } } as never);
  like.y = -44;
  expect(touch(next, 300, 30)).toBe(true);
});

test('the icon of a tab may change under the finger, and the tab stays the same', () => {
  const [idle, active] = ['idle', 'active'].map((name) => new Control(name, 10, 24, like)) as [Control, Control];
  touch(idle);
  idle.isConnected = false;
  noteNewView();
  expect(touch(active, 100)).toBe(true);
});

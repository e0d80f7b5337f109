import { AccessibilityInfo, TextInput, type View } from 'react-native';
import { focusDialog, focusScreen, isChosenByUser, notePress } from './readerFocus';

const focused = jest.spyOn(AccessibilityInfo, 'sendAccessibilityEvent').mockImplementation(() => {});
const focusedField = jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValue(null as never);

const view = () => ({ isConnected: true, parentElement: null }) as unknown as View & { isConnected: boolean };

function focusAfter(change: () => void) {
  focused.mockClear();
  change();
  jest.advanceTimersByTime(1000);
  return focused.mock.calls.map(([target]) => target);
}

test('the focus goes to what opens, and back to the button of the menu that has opened it', () => {
  jest.useFakeTimers();
  const [menuButton, menu, item, screen] = [view(), view(), view(), view()];
  notePress(menuButton);
  let closeMenu = () => {};
  expect(focusAfter(() => (closeMenu = focusDialog(menu)))).toEqual([menu]);
  expect([menuButton, menu, item].map(isChosenByUser)).toEqual([false, false, true]);
  notePress(item);
  let leaveScreen = () => {};
  const pressItem = () => {
    leaveScreen = focusScreen(screen);
    item.isConnected = false;
    closeMenu();
  };
  expect(focusAfter(pressItem)).toEqual([screen]);
  expect(focusAfter(leaveScreen)).toEqual([menuButton]);
});

test('a field of a new screen keeps the focus, but not one of the screen below', () => {
  jest.useFakeTimers();
  const [screen, ownField, fieldBelow] = [view(), view(), view()];
  focusedField.mockReturnValue(fieldBelow as never);
  expect(focusAfter(() => focusScreen(screen))).toEqual([screen]);
  const openWithField = () => {
    focusScreen(screen);
    focusedField.mockReturnValue(ownField as never);
  };
  expect(focusAfter(openWithField)).toEqual([]);
});

import { render, screen } from '@testing-library/react-native';
import * as guard from './doubleTapGuard';
import { Touch } from './Touch';

let now = 0;

/** Simulates a slow phone. */
function SlowToRender() {
  now += 800;
  return null;
}

const screenWith = (label: string) => (
  <>
    <Touch testID="control" aria-label={label} />
    <SlowToRender />
  </>
);

test('a control counts as new once it is on the screen, and again when its name changes', async () => {
  jest.spyOn(performance, 'now').mockImplementation(() => now);
  const handle = jest.spyOn(guard, 'handleControlTouch').mockReturnValue(false);
  const shownAt = () => {
    screen.getByTestId('control').props.onStartShouldSetResponderCapture();
    return handle.mock.lastCall![1].shownAt;
  };
  const view = await render(screenWith('Follow'));
  expect(shownAt()).toBe(800);
  await view.rerender(screenWith('Follow, 3'));
  expect(shownAt()).toBe(800);
  await view.rerender(screenWith('Unfollow'));
  expect(shownAt()).toBe(2400);
});

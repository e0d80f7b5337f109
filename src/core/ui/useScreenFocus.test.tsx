import { render } from '@testing-library/react-native';
import { BackButton } from './BackButton';
import { Layer } from './Layer';
import { focusDialog, focusScreen } from './readerFocus';

jest.mock('@/platform/device', () => ({ device: { os: 'android' } }));
jest.mock('./readerFocus');
beforeEach(() => jest.clearAllMocks());

test.each([
  ['a screen', false, focusScreen, focusDialog],
  ['a dialog, whose own button says its name', true, focusDialog, focusScreen],
])('Android’s screen reader says one element of %s', async (_, isDialog, called, other) => {
  await render(
    <Layer isCovered={false} isDialog={isDialog} onClose={() => {}}>
      <BackButton />
    </Layer>,
  );
  expect(jest.mocked(called).mock.calls).toEqual([[expect.anything()]]);
  expect(other).not.toHaveBeenCalled();
});

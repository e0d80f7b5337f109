import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { captureView, shareFile } from '@/platform/share';
import { openScreen } from '../../../tests/openScreen';
import { session } from '../session/session';
import { DialogBadgeMatch } from './DialogBadgeMatch';

jest.mock('@/platform/device', () => ({ device: { os: 'android' }, phoneLanguage: () => 'fr' }));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/share');
jest.mock('@/platform/picture', () => ({
  ...jest.requireActual('@/platform/picture'),
  cachedPictureFile: async (uri: string) => `file:///cache/${uri.at(-1)}`,
}));

const person = (user_id: number) => ({
  ...session.state().user,
  user_id,
  profile: { prof_user: user_id, prof_picture: `https://a.example/${user_id}` },
});

test('Android: the card is captured once both pictures are visible, and a failure is shown', async () => {
  session.dispatch({ type: 'UPDATE_PROFILE', payload: person(1) });
  await render(<DialogBadgeMatch user={person(2)} visible setVisible={() => {}} />, { wrapper: openScreen() });
  const [mine, theirs] = ['1', '2'].map(
    (file) => screen.container.queryAll(({ props }) => props.source?.uri === `file:///cache/${file}`)[0]!,
  );
  jest.mocked(captureView).mockResolvedValueOnce('card.png').mockRejectedValueOnce(new Error('hardware bitmap'));

  jest.useFakeTimers();
  const pressShare = async () => {
    await fireEvent.press(screen.getByRole('button', { name: 'Partager' }));
    await act(() => jest.advanceTimersByTimeAsync(1000));
  };
  await fireEvent(mine!, 'load');
  await pressShare();
  expect(captureView).not.toHaveBeenCalled();
  await fireEvent(theirs!, 'load');
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(shareFile).toHaveBeenCalledWith('card.png');
  expect(showAlert).not.toHaveBeenCalled();
  await pressShare();
  expect(showAlert).toHaveBeenCalledTimes(1);
});

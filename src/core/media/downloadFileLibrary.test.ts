/*
 * Checks which alert follows each result of a download, and that none follows a sign-out. The
 * download, the dialogs and the link to the phone's settings are mocked, while the session and the
 * permission message are real.
 */
import { showAlert } from '@/platform/dialogs';
import { download } from '@/platform/downloads';
import { openAppSettings } from '@/platform/links';
import { session } from '../session/session';
import { downloadFileLibrary } from './downloadFileLibrary';

jest.mock('@/platform/dialogs', () => ({ showAlert: jest.fn(), showToast: jest.fn() }));
jest.mock('@/platform/downloads', () => ({ download: jest.fn() }));
jest.mock('@/platform/links', () => ({ openAppSettings: jest.fn() }));

beforeEach(() => {
  jest.clearAllMocks();
  // Signs in again before each test, since one of them ends the session.
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
});

// The last column lists the titles of all alerts in order, so an additional alert fails the test
// too.
it.each([
  ['succeeds', async () => 'saved' as const, ['Téléchargement terminé']],
  ['lacks the permission', async () => 'refused' as const, ['Autorisation requise']],
  ['opens the share sheet', async () => 'offered' as const, []],
  ['fails', () => Promise.reject(new Error('offline')), ['Échec du téléchargement']],
])('shows the right alert when a download %s', async (_, result, titles) => {
  jest.mocked(download).mockImplementation(result);
  await downloadFileLibrary('https://vokari.example/media/kite.jpg');
  expect(jest.mocked(showAlert).mock.calls.map(([title]) => title)).toEqual(titles);
});

it('shows no alert if the user signs out during the download', async () => {
  jest.mocked(download).mockResolvedValue('saved');
  // Not awaited yet: the call has already taken the signal of the current session when it returns,
  // so the sign-out below aborts exactly that signal.
  const ended = downloadFileLibrary('https://vokari.example/media/kite.jpg');
  session.dispatch({ type: 'SIGN_OUT' });
  await ended;
  expect(showAlert).not.toHaveBeenCalled();
});

it('offers to open the phone’s settings if the permission is missing', async () => {
  jest.mocked(download).mockResolvedValue('refused');
  await downloadFileLibrary('https://vokari.example/media/kite.jpg');
  const [, , options] = jest.mocked(showAlert).mock.calls[0]!;
  // If the button were missing, nothing would be pressed and the expectation below would fail.
  options?.buttons?.find(({ text }) => text === 'Setting')?.onPress?.();
  expect(openAppSettings).toHaveBeenCalled();
});

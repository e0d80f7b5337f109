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
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
});

it.each([
  ['saved', async () => 'saved' as const, ['Téléchargement terminé']],
  ['refused', async () => 'refused' as const, ['Autorisation requise']],
  ['in the hands of the phone', async () => 'offered' as const, []],
  ['broken off', () => Promise.reject(new Error('offline')), ['Échec du téléchargement']],
])('tells how a download ends that is %s', async (_, work, titles) => {
  jest.mocked(download).mockImplementation(work);
  await downloadFileLibrary('https://vokari.example/media/kite.jpg');
  expect(jest.mocked(showAlert).mock.calls.map(([title]) => title)).toEqual(titles);
});

it('tells the next account nothing', async () => {
  jest.mocked(download).mockResolvedValue('saved');
  const ended = downloadFileLibrary('https://vokari.example/media/kite.jpg');
  session.dispatch({ type: 'SIGN_OUT' });
  await ended;
  expect(showAlert).not.toHaveBeenCalled();
});

it('leads from a refusal to the settings of the phone', async () => {
  jest.mocked(download).mockResolvedValue('refused');
  await downloadFileLibrary('https://vokari.example/media/kite.jpg');
  const [, , options] = jest.mocked(showAlert).mock.calls[0]!;
  options?.buttons?.find(({ text }) => text === 'Setting')?.onPress?.();
  expect(openAppSettings).toHaveBeenCalled();
});

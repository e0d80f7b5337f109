import { showAlert } from '@/platform/dialogs';
import { download } from '@/platform/downloads';
import { openAppSettings } from '@/platform/links';
import { downloadFileLibrary } from './downloadFileLibrary';

jest.mock('@/platform/dialogs', () => ({ showAlert: jest.fn(), showToast: jest.fn() }));
jest.mock('@/platform/downloads', () => ({ download: jest.fn() }));
jest.mock('@/platform/links', () => ({ openAppSettings: jest.fn() }));

beforeEach(() => jest.clearAllMocks());

it.each([
  ['saved', async () => 'saved' as const, ['Téléchargement terminé']],
  ['refused', async () => 'refused' as const, ['Autorisation requise']],
  ['broken off', () => Promise.reject(new Error('offline')), []],
])('tells how a download ends that is %s', async (_, work, titles) => {
  jest.mocked(download).mockImplementation(work);
  await downloadFileLibrary('https://vokari.example/media/kite.jpg');
  expect(jest.mocked(showAlert).mock.calls.map(([title]) => title)).toEqual(titles);
});

it('leads from a refusal to the settings of the phone', async () => {
  jest.mocked(download).mockResolvedValue('refused');
  await downloadFileLibrary('https://vokari.example/media/kite.jpg');
  const [, , options] = jest.mocked(showAlert).mock.calls[0]!;
  options?.buttons?.find(({ text }) => text === 'Setting')?.onPress?.();
  expect(openAppSettings).toHaveBeenCalled();
});

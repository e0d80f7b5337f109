import { getDocumentAsync } from 'expo-document-picker';
import { launchImageLibraryAsync, VideoExportPreset } from 'expo-image-picker';
import { AppState, type AppStateStatus, Platform } from 'react-native';
import { pickFile, pickMedia } from './picker';

jest.mock('expo-image-picker', () => ({
  ...jest.requireActual('expo-image-picker'),
  launchImageLibraryAsync: jest.fn(),
}));
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));
jest.mock('./mediaInfo', () => ({ videoThumbnail: async () => 'file:///still.jpg' }));

const mockFiles = new Set<string>();
jest.mock('./files', () => ({
  listCache: () => [...mockFiles],
  deleteCopy: (uri: string) => mockFiles.delete(uri),
  copyToCache: async (_uri: string, extension: string) => `file:///cache/copy.${extension}`,
}));

/** Returns a function that reports a new state of the app, such as "background", to the latest listener. */
function mockAppState() {
  const addListener = jest.spyOn(AppState, 'addEventListener');
  return (state: AppStateStatus) => addListener.mock.lastCall![1](state);
}

test('Android’s cropper leaves a second copy, which is deleted, while earlier picks are kept', async () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  const listedUri = 'file:/cache/picked.jpg'; // the folder and the picker may write the same address differently
  mockFiles.add('file:///cache/earlier.jpg');
  jest.mocked(launchImageLibraryAsync).mockImplementationOnce(async () => {
    mockFiles.add('file:///cache/cropped.jpg').add(listedUri);
    return { canceled: false, assets: [{ uri: 'file:///cache/picked.jpg', width: 2, height: 1 }] };
  });
  await pickMedia({ kind: 'image' });
  expect([...mockFiles]).toEqual(['file:///cache/earlier.jpg', listedUri]);
});

const pickVideo = (os: typeof Platform.OS, duration: number) => {
  jest.replaceProperty(Platform, 'OS', os);
  const asset = { uri: 'file:///cache/film.mp4', type: 'video', width: 720, height: 1280, duration };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [asset as never] });
  return pickMedia({ kind: 'all' });
};

test.each([
  ['ios', 9600],
  ['android', 9600],
  ['web', 9.6],
] as const)('a video picked on %s has its duration in seconds', async (os, duration) => {
  const file = { kind: 'video', name: 'film.mp4', mimeType: 'video/mp4', seconds: 9.6, thumbnail: 'file:///still.jpg' };
  expect(await pickVideo(os, duration)).toMatchObject(file);
});

test('on iOS a video in iCloud can be picked', async () => {
  jest.mocked(launchImageLibraryAsync).mockImplementationOnce(async (options = {}) => {
    const { videoExportPreset, shouldDownloadFromNetwork } = options;
    if (videoExportPreset === VideoExportPreset.Passthrough && !shouldDownloadFromNetwork)
      throw new Error('The video is not on the phone.');
    return { canceled: true, assets: null };
  });
  jest.replaceProperty(Platform, 'OS', 'ios');
  await expect(pickMedia({ kind: 'all' })).resolves.toBeNull();
});

test('on an iPhone a double tap opens the library once, since the first call would never be answered', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  let cancel = () => {};
  const launch = jest.mocked(launchImageLibraryAsync).mockClear();
  launch.mockReturnValueOnce(new Promise((resolve) => (cancel = () => resolve({ canceled: true, assets: null }))));
  const first = pickMedia({ kind: 'image' });
  await expect(pickMedia({ kind: 'image' })).resolves.toBeNull();
  expect(launch).toHaveBeenCalledTimes(1);
  cancel();
  await first;
  await pickMedia({ kind: 'image' });
  expect(launch).toHaveBeenCalledTimes(2);
});

test('on Android a document from a cloud is copied without blocking the app', async () => {
  jest.mocked(getDocumentAsync).mockImplementationOnce(async ({ copyToCacheDirectory = true } = {}) => {
    if (copyToCacheDirectory) throw new Error('The app is not responding.');
    const asset = { uri: 'content://cloud/document/1', name: 'CV.pdf', mimeType: 'application/pdf', lastModified: 0 };
    return { canceled: false, assets: [asset] };
  });
  jest.replaceProperty(Platform, 'OS', 'android');
  const onChosen = jest.fn();
  const file = await pickFile('*/*', onChosen);
  expect(file).toMatchObject({ uri: 'file:///cache/copy.pdf', name: 'CV.pdf', kind: 'document' });
  expect(onChosen).toHaveBeenCalledWith('CV.pdf');
});

test('on Android a video counts as chosen soon after the app resumes, but not while the picker is open', async () => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, 'OS', 'android');
  const setAppState = mockAppState();
  let answer!: (result: { canceled: true; assets: null }) => void;
  jest.mocked(launchImageLibraryAsync).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const onChosen = jest.fn();
  const picking = pickMedia({ kind: 'all' }, onChosen);
  setAppState('background');
  jest.advanceTimersByTime(60_000);
  expect(onChosen).not.toHaveBeenCalled();
  setAppState('active');
  jest.advanceTimersByTime(500);
  expect(onChosen).toHaveBeenCalledTimes(1);
  answer({ canceled: true, assets: null });
  await picking;
  jest.useRealTimers();
});

test('on Android, a picture can be picked while an earlier one is still being copied, and both copies stay', async () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  const setAppState = mockAppState();
  const picked = (name: string) => {
    mockFiles.add(`file:///cache/${name}`);
    return { canceled: false as const, assets: [{ uri: `file:///cache/${name}`, width: 2, height: 1 }] };
  };
  let arrive = () => {};
  const launch = jest.mocked(launchImageLibraryAsync);
  launch.mockReturnValueOnce(new Promise((resolve) => (arrive = () => resolve(picked('slow.jpg')))));
  const slow = pickMedia({ kind: 'image' });
  setAppState('background');
  setAppState('active');

  // While it copies the first picture, Android answers one call as cancelled without opening the library.
  launch.mockResolvedValueOnce({ canceled: true, assets: null });
  launch.mockImplementationOnce(async () => picked('quick.jpg'));
  expect(await pickMedia({ kind: 'image' })).toMatchObject({ name: 'quick.jpg' });
  arrive();
  expect(await slow).toMatchObject({ name: 'slow.jpg' });
  expect([...mockFiles]).toEqual(expect.arrayContaining(['file:///cache/quick.jpg', 'file:///cache/slow.jpg']));
});

test('a video of more than a minute is refused', async () => {
  await expect(pickVideo('android', 90_000)).rejects.toThrow('60 seconds');
});

// The editor on iOS refuses videos of more than ten minutes, and always crops pictures to a square.
test.each([
  [{ kind: 'video' }, true],
  [{ kind: 'video', maxSeconds: 86_400 }, false],
  [{ kind: 'image' }, false],
  [{ kind: 'image', square: true }, true],
  [{ kind: 'all' }, false],
] as const)('on iOS the picker for %j opens the editor: %s', async (options, allowsEditing) => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: true, assets: null });
  await pickMedia(options);
  expect(jest.mocked(launchImageLibraryAsync).mock.lastCall![0]).toMatchObject({ allowsEditing });
});

import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { Platform } from 'react-native';
import { download } from './downloads';
import { shareFile } from './share';

jest.mock('./files', () => ({ fileCache: { getOrDownload: async () => 'file:///copy' } }));
jest.mock('./permissions', () => ({ requestSystemPermission: async () => true }));
jest.mock('./share', () => ({ shareFile: jest.fn(async () => {}) }));
jest.mock('expo-media-library/legacy', () => ({ saveToLibraryAsync: jest.fn(async () => {}) }));

test('iOS saves pictures to the photo library, and opens the share sheet for other files', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  expect(await download('https://x/a.jpg', { description: '', library: true })).toBe('saved');
  expect(await download('https://x/a.pdf', { description: '', library: false })).toBe('offered');
  expect(jest.mocked(saveToLibraryAsync).mock.calls).toEqual([['file:///copy']]);
  expect(jest.mocked(shareFile).mock.calls).toEqual([['file:///copy']]);
});

import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { Platform } from 'react-native';

import { download } from './downloads';
import { shareFile } from './share';

jest.mock('./files', () => ({ fileCache: { keep: async () => 'file:///copy' } }));
jest.mock('./permissions', () => ({ requestSystemPermission: async () => true }));
jest.mock('./share', () => ({ shareFile: jest.fn(async () => {}) }));
jest.mock('expo-media-library/legacy', () => ({ saveToLibraryAsync: jest.fn(async () => {}) }));

test('an iPhone puts into its photos what they take, and offers the rest to be saved elsewhere', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  expect(await download('https://x/a.jpg', { description: '', library: true })).toBe('saved');
  expect(await download('https://x/a.pdf', { description: '', library: false })).toBe('offered');
  expect([saveToLibraryAsync, shareFile].map((taker) => jest.mocked(taker).mock.calls)).toEqual([
    [['file:///copy']],
    [['file:///copy']],
  ]);
});

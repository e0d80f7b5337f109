import { wait } from '../../tests/time';
import { device } from './device';
import { onSharedIn, type SharedIn } from './sharedIn';

let mockNotify: (event: { value: unknown }) => void = () => {};
let mockOpened: string | null = null;
const mockNative = { getShareIntent: async (_url: string) => {}, clearShareIntent: jest.fn() };

jest.mock('./device', () => ({ device: { os: 'android' } }));
jest.mock('expo-linking', () => ({
  addEventListener: () => ({ remove() {} }),
  getLinkingURL: () => mockOpened,
  createURL: () => 'vokari://',
}));
jest.mock('expo-file-system', () => {
  const Paths = { cache: { uri: 'file:///cache/' } };
  class File {
    uri: string;
    constructor(...parts: (string | { uri: string })[]) {
      this.uri = parts.map((part) => (typeof part === 'string' ? part : part.uri)).join('');
    }
    copy = async () => {};
  }
  return { File, Paths };
});
// Replaces only the native module: the library's own parser is tested too.
jest.mock('expo-share-intent', () => ({
  ...jest.requireActual('expo-share-intent'),
  ShareIntentModule: {
    getShareIntent: (url: string) => mockNative.getShareIntent(url),
    clearShareIntent: (key: string) => mockNative.clearShareIntent(key),
    addListener(_event: string, listener: typeof mockNotify) {
      mockNotify = listener;
      return { remove() {} };
    },
  },
}));

/** Simulates an event of the native module. Returns what the listener has received. */
async function receive(value: unknown) {
  const all: (SharedIn | null)[] = [];
  const stop = onSharedIn((shared) => all.push(shared));
  mockNotify({ value });
  await wait();
  stop();
  return all[0];
}

const sentence = "À lire : https://fr.wikipedia.org/wiki/L'Été_(roman,_1948) !";

test.each([
  ['android', { type: 'text', text: sentence }, sentence],
  ['ios', JSON.stringify({ type: 'text', text: sentence }), sentence],
  ['ios', JSON.stringify({ weburls: [{ url: 'https://a.example/(b)', meta: '{}' }] }), 'https://a.example/(b)'],
] as const)('%s: texts and links arrive complete', async (os, value, text) => {
  device.os = os;
  expect(await receive(value)).toEqual({ text });
});

test.each([
  ['/cache/Été #1.jpg', 'file:///cache/%C3%89t%C3%A9%20%231.jpg'],
  ['/storage/emulated/0/DCIM/1.jpg', expect.stringMatching(/^file:\/\/\/cache\/shared-\d+\.jpg$/)],
  [undefined, expect.stringMatching(/^file:\/\/\/cache\/shared-\d+\.jpg$/)],
])('android: a shared file at %s gets an address that the app can read', async (filePath, uri) => {
  device.os = 'android';
  const type = { fileName: '1.jpg', mimeType: 'image/jpeg' };
  const unrotated = { width: '4000', height: '3000' }; // also for an upright photo
  const file = { filePath, contentUri: 'content://documents/1', ...type, ...unrotated };
  const shared = await receive({ type: 'file', files: [file] });
  expect(shared).toEqual({ file: expect.objectContaining({ uri, kind: 'image', name: '1.jpg' }) });
  expect(shared).not.toHaveProperty('file.width');
});

test('android: a file for which the native module fails is reported as unreadable, only once', async () => {
  device.os = 'android';
  mockNative.getShareIntent = async () => Promise.reject(new Error('setDataSource failed'));
  mockNative.clearShareIntent.mockClear();
  expect(await receive(undefined)).toBeNull();
  expect(mockNative.clearShareIntent).toHaveBeenCalledTimes(1);
});

test.each([
  ['vokari://dataUrl=vokariShareKey?nonce=1#weburl', true],
  ['vokari://dataUrl=x', false],
  ['vokari://dataUrl=vokariShareKey#other', false],
  ['vokari://dataUrl=otherKey#text', false],
  ['vokari://opinion/1#text', false],
])('ios: a start with the link %s requests the shared item: %s', async (url, isRequested) => {
  device.os = 'ios';
  mockOpened = url;
  mockNative.getShareIntent = jest.fn(async () => {});
  await receive(undefined);
  expect(mockNative.getShareIntent).toHaveBeenCalledTimes(isRequested ? 1 : 0);
});

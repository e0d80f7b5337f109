import { wait } from '../../tests/time';
import { device } from './device';
import { onSharedIn, type SharedIn } from './sharedIn';

let mockTell: (event: { value: unknown }) => void = () => {};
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
// The library's own parser reads what its native half tells.
jest.mock('expo-share-intent', () => ({
  ...jest.requireActual('expo-share-intent'),
  ShareIntentModule: {
    getShareIntent: (url: string) => mockNative.getShareIntent(url),
    clearShareIntent: (key: string) => mockNative.clearShareIntent(key),
    addListener(_event: string, listener: typeof mockTell) {
      mockTell = listener;
      return { remove() {} };
    },
  },
}));

async function told(value: unknown) {
  const all: (SharedIn | null)[] = [];
  const stop = onSharedIn((shared) => all.push(shared));
  mockTell({ value });
  await wait();
  stop();
  return all[0];
}

const words = "À lire : https://fr.wikipedia.org/wiki/L'Été_(roman,_1948) !";

test.each([
  ['android', { type: 'text', text: words }, words],
  ['ios', JSON.stringify({ type: 'text', text: words }), words],
  ['ios', JSON.stringify({ weburls: [{ url: 'https://a.example/(b)', meta: '{}' }] }), 'https://a.example/(b)'],
] as const)('%s: words and links arrive whole', async (os, value, text) => {
  device.os = os;
  expect(await told(value)).toEqual({ text });
});

test.each([
  ['/cache/Été #1.jpg', 'file:///cache/%C3%89t%C3%A9%20%231.jpg'],
  ['/storage/emulated/0/DCIM/1.jpg', expect.stringMatching(/^file:\/\/\/cache\/shared-\d+\.jpg$/)],
  [undefined, expect.stringMatching(/^file:\/\/\/cache\/shared-\d+\.jpg$/)],
])('android: a file at %s is handed on from where the app may read it', async (filePath, uri) => {
  device.os = 'android';
  const type = { fileName: '1.jpg', mimeType: 'image/jpeg' };
  const lying = { width: '4000', height: '3000' }; // of an upright photo too
  const file = { filePath, contentUri: 'content://documents/1', ...type, ...lying };
  const shared = await told({ type: 'file', files: [file] });
  expect(shared).toEqual({ file: expect.objectContaining({ uri, kind: 'image', name: '1.jpg' }) });
  expect(shared).not.toHaveProperty('file.width');
});

test('android: a file over which the native part fails is told as unreadable, and not at each opening', async () => {
  device.os = 'android';
  mockNative.getShareIntent = async () => Promise.reject(new Error('setDataSource failed'));
  expect(await told(undefined)).toBeNull();
  expect(mockNative.clearShareIntent).toHaveBeenCalledTimes(1);
});

test.each([
  ['vokari://dataUrl=vokariShareKey?nonce=1#weburl', true],
  ['vokari://dataUrl=x', false],
  ['vokari://dataUrl=vokariShareKey#other', false],
  ['vokari://dataUrl=otherKey#text', false],
  ['vokari://opinion/1#text', false],
])('ios: the app, opened by %s, asks for what was shared: %s', async (url, asks) => {
  device.os = 'ios';
  mockOpened = url;
  mockNative.getShareIntent = jest.fn(async () => {});
  await told(undefined);
  expect(mockNative.getShareIntent).toHaveBeenCalledTimes(asks ? 1 : 0);
});

import { createHash as mockHash } from 'node:crypto';
import fs from 'node:fs';
import { type Server, createServer } from 'node:http';
import { type AddressInfo } from 'node:net';
import { Paths } from 'expo-file-system';

import { onThread } from '../../tests/androidFiles';
import { wait } from '../../tests/time';
import { fileCache, underName } from './files';
import { mediaFile } from './mediaFile';

// The library keeps its own JavaScript. Its exports don't name the native half.
jest.mock('../../node_modules/expo-file-system/src/ExpoFileSystem', () => ({
  __esModule: true,
  default: jest.requireActual('../../tests/androidFiles'),
}));
jest.mock('expo-crypto', () => ({
  CryptoDigestAlgorithm: { SHA256: 'sha256' },
  digestStringAsync: async (algorithm: string, text: string) => mockHash(algorithm).update(text).digest('hex'),
}));

let server: Server;
let base: string;
const asked: string[] = [];
let endSlow = () => {};
beforeAll(async () => {
  server = createServer((request, response) => {
    asked.push(request.url!);
    if (request.url!.includes('slow')) {
      response.write('la');
      endSlow = () => response.end('te');
      return;
    }
    if (!request.url!.includes('cut')) return response.end(`file of ${request.url}`);
    response.writeHead(200, { 'content-length': 100 }).write('half');
    setTimeout(() => response.destroy(), 50);
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  server.close();
  fs.rmSync(root(), { recursive: true });
});

const read = (uri: string | null) => fs.readFileSync(new URL(uri!), 'utf8');
const root = () => Paths.document.parentDirectory.uri.replace('file://', '');
const countFiles = () =>
  fs.readdirSync(root(), { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile()).length;

test.each([
  ['https://host.test/media/clip_12.m4a', 'clip_12.m4a'],
  ['https://host.test/media/My%20file.pdf', 'My%20file.pdf'],
  ['file:///data/cache/note.m4a', 'note.m4a'],
  ['https://host.test/media/', null],
  ['https://host.test/media/..', null],
  ['https://host.test/media/%2e%2e', null],
  ['https://host.test/media/..%2F..%2Fsecret', null],
  ['https://host.test/media/..%5Csecret', null],
  ['https://host.test/media/%ZZ.jpg', null],
  [`https://host.test/${'é'.repeat(128)}`, null],
])('the copy of %s is called %s', (address, name) => {
  expect(fileCache.name(address)).toBe(name);
});

test('one download serves all who ask, and two files of one name stay apart', async () => {
  const [first, second] = [`${base}/a/same.jpg`, `${base}/b/same.jpg`];
  expect(await fileCache.find(first)).toBeNull();
  const copies = await Promise.all([first, first, second].map(fileCache.keep));
  expect(copies.map(read)).toEqual(['file of /a/same.jpg', 'file of /a/same.jpg', 'file of /b/same.jpg']);
  expect(copies.every((uri) => uri.endsWith('/same.jpg'))).toBe(true);
  expect(await fileCache.find(second)).toBe(copies[2]);
  await fileCache.keep(first);
  expect(asked).toEqual(['/a/same.jpg', '/b/same.jpg']);
});

test('the copies lie where the system may delete them, and go with the session, those on their way too', async () => {
  const address = `${base}/a/note.m4a`;
  expect(await fileCache.keep(address)).toContain('/cache/');
  const late = fileCache.keep(`${base}/slow.m4a`);
  const failure = expect(late).rejects.toThrow();
  await new Promise((begun) => server.once('request', begun));
  await fileCache.empty();
  await failure;
  expect(await fileCache.find(address)).toBeNull();
  expect(countFiles()).toBe(0);
});

test('what the app has named itself is handed to others under its own name, which leads nowhere else', async () => {
  const kept = `file://${root()}/unsent-1.pdf`;
  fs.writeFileSync(new URL(kept), 'all of it');
  for (const name of ['Mon été.pdf', 'CV[1] | 50 %.pdf', "L'an\u00a0{2}#?.pdf", '😀 "final" <3 ^`.pdf']) {
    const named = await underName(kept, name);
    expect([mediaFile(named).name, read(named)]).toEqual([name, 'all of it']);
  }
  expect(await underName(kept, '../out.pdf')).toBe(kept);
});

test('a file is copied that bears signs no address has', async () => {
  const copy = await fileCache.keep(`${base}/a/CV [1]%20é.pdf`);
  expect([mediaFile(copy).name, read(copy)]).toEqual(['CV [1] é.pdf', 'file of /a/CV%20%5B1%5D%20%C3%A9.pdf']);
});

test('on Android nothing waits for a copy that is being made', async () => {
  const before = countFiles();
  const copy = fileCache.keep(`${base}/slow/note.m4a`);
  while (countFiles() === before) await wait(5);
  await onThread(() => 'a recording')();
  endSlow();
  expect(read(await copy)).toBe('late');
});

test('a download that breaks off leaves nothing, and no address leads out of the folder', async () => {
  const before = countFiles();
  const address = `${base}/cut.jpg`;
  await expect(fileCache.keep(address)).rejects.toThrow();
  expect(await fileCache.find(address)).toBeNull();
  await expect(fileCache.keep(`${base}/..%2F..%2Fout.jpg`)).rejects.toThrow();
  await expect(fileCache.keep('file:///etc/passwd')).rejects.toThrow();
  expect(countFiles()).toBe(before);
});

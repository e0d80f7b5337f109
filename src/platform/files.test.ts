import { createHash as mockHash } from 'node:crypto';
import mockFs from 'node:fs';
import { type Server, createServer } from 'node:http';
import { type AddressInfo } from 'node:net';
import mockOs from 'node:os';
import mockPath from 'node:path';
import { Directory, Paths } from 'expo-file-system';

import { fileCache, underName } from './files';

// The phone's file system, played by a folder of this machine.
jest.mock('expo-file-system', () => {
  class Entry {
    path: string;
    constructor(...parts: (string | Entry)[]) {
      this.path = mockPath.join(
        ...parts.map((part) => (typeof part === 'string' ? part.replace('file://', '') : part.path)),
      );
    }
    get uri() {
      return `file://${this.path}`;
    }
    get exists() {
      return mockFs.existsSync(this.path);
    }
    get parentDirectory() {
      return new Entry(mockPath.dirname(this.path));
    }
    create = () => void mockFs.mkdirSync(this.path, { recursive: true });
    delete = () => mockFs.rmSync(this.path, { recursive: true });
    copy = async (target: Entry) => mockFs.copyFileSync(this.path, target.path);
    async move(target: Entry) {
      mockFs.renameSync(this.path, target.path);
      this.path = target.path;
    }
    /** Writes as it reads, as Android does. */
    static async downloadFileAsync(address: string, file: Entry) {
      const response = await fetch(address);
      if (!response.ok) throw new Error(`status ${response.status}`);
      const reader = response.body!.getReader();
      for (let part = await reader.read(); !part.done; part = await reader.read()) {
        mockFs.appendFileSync(file.path, part.value);
      }
    }
  }
  const root = new Entry(mockFs.mkdtempSync(mockPath.join(mockOs.tmpdir(), 'files-')));
  const [document, cache] = ['document', 'cache'].map((name) => new Entry(root, name));
  document!.create();
  cache!.create();
  return { File: Entry, Directory: Entry, Paths: { document, cache } };
});
jest.mock('expo-crypto', () => ({
  CryptoDigestAlgorithm: { SHA256: 'sha256' },
  digestStringAsync: async (algorithm: string, text: string) => mockHash(algorithm).update(text).digest('hex'),
}));

let server: Server;
let base: string;
const asked: string[] = [];
beforeAll(async () => {
  server = createServer((request, response) => {
    asked.push(request.url!);
    if (request.url!.includes('slow')) return void setTimeout(() => response.end('late'), 100);
    if (!request.url!.includes('cut')) return response.end(`file of ${request.url}`);
    response.writeHead(200, { 'content-length': 100 }).write('half');
    setTimeout(() => response.destroy(), 50);
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  server.close();
  mockFs.rmSync(root(), { recursive: true });
});

const read = (uri: string | null) => mockFs.readFileSync(uri!.replace('file://', ''), 'utf8');
const root = () => Paths.document.parentDirectory.uri.replace('file://', '');
const countFiles = () =>
  mockFs.readdirSync(root(), { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile()).length;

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
  const earlier = new Directory(Paths.document, 'media');
  earlier.create();
  const address = `${base}/a/note.m4a`;
  expect(await fileCache.keep(address)).toContain('/cache/');
  expect(earlier.exists).toBe(false);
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
  mockFs.writeFileSync(kept.replace('file://', ''), 'all of it');
  const named = await underName(kept, 'Mon été.pdf');
  expect([named.split('/').at(-1), read(named)]).toEqual(['Mon été.pdf', 'all of it']);
  expect(await underName(kept, '../out.pdf')).toBe(kept);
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

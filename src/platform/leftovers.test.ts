import fs from 'node:fs';
import { Paths } from 'expo-file-system';
import { deviceStore, keyValueStore } from './keyValueStore';
import { sweepLeftovers } from './leftovers';

jest.mock('./device', () => ({ device: { os: 'android' } }));
jest.mock('../../node_modules/expo-file-system/src/ExpoFileSystem', () => ({
  __esModule: true,
  default: jest.requireActual('../../tests/androidFiles'),
}));
globalThis.requestIdleCallback = (run) => Number(setImmediate(() => run({} as IdleDeadline)));

const cache = new URL(Paths.cache.uri);
const path = (place: string) => new URL(place.split('/').map(encodeURIComponent).join('/'), cache);
const DAY_MS = 24 * 60 * 60_000;
const today = Date.now();

/** A start of the app on that day. */
async function start(day: number) {
  jest.spyOn(Date, 'now').mockReturnValue(today + day * DAY_MS);
  await sweepLeftovers();
}
function leave(day: number, ...places: string[]) {
  for (const place of places) {
    fs.mkdirSync(new URL('.', path(place)), { recursive: true });
    fs.writeFileSync(path(place), place);
    fs.utimesSync(path(place), new Date(), new Date(today + day * DAY_MS));
  }
}
const left = () =>
  fs
    .readdirSync(cache, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ name }) => name)
    .sort();

/** A run of the app that opens a copy, as another run finds it noted. */
function use(folder: string) {
  jest.isolateModules(() => {
    jest.doMock('./keyValueStore', () => ({ deviceStore }));
    jest.requireActual<typeof import('./usedCopies')>('./usedCopies').usedCopies.add(folder);
  });
}

afterAll(() => fs.rmSync(new URL('..', cache), { recursive: true }));

test('what was picked or loaded goes after a week, but nothing that a stored value names, or that is new', async () => {
  leave(
    0,
    'ImagePicker/film.mp4',
    'Audio/note.m4a',
    'media/0a1b/CV [1].pdf',
    'small.jpg',
    'Été #1.jpg',
    'WebView/data',
  );
  leave(0, 'ImagePicker/unsent.jpg', 'Été #2.jpg', 'shared.jpg', 'ExponentAsset-1.ttf');
  keyValueStore.set('being-sent', '[{"uri":"file:///cache/ImagePicker/unsent.jpg"}]');
  deviceStore.set('7 being-sent', '[{"uri":"file:///cache/%C3%89t%C3%A9%20%232.jpg"}]');
  await start(0);
  await start(6);
  expect(left()).toHaveLength(10);
  leave(8, 'shared.jpg', 'ImagePicker/new.jpg'); // shared in once more, under its own name
  await start(8);
  expect(left()).toEqual(['ExponentAsset-1.ttf', 'data', 'new.jpg', 'shared.jpg', 'unsent.jpg', 'Été #2.jpg']);
  await start(16);
  expect(left()).not.toContain('new.jpg');
});

test('a downloaded copy stays as long as it is used every week', async () => {
  await start(100);
  leave(100, 'media/daily/CV.pdf', 'media/forgotten/note.m4a');
  await start(107);
  use('daily');
  await start(114);
  expect(left()).toEqual(expect.arrayContaining(['CV.pdf']));
  expect(left()).not.toContain('note.m4a');
  await start(121);
  expect(left()).not.toContain('CV.pdf');
});

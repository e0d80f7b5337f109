import { File, Paths } from 'expo-file-system';
import { deviceStore, keyValueStore } from './keyValueStore';
import { mediaFile } from './mediaFile';

type UnsentFiles = typeof import('./unsentFiles');

/** Loads the module as a new start of the app does. */
function loadUnsentFiles(): UnsentFiles {
  let files: UnsentFiles;
  jest.isolateModules(() => {
    jest.doMock('./keyValueStore', () => ({ keyValueStore, deviceStore }));
    jest.doMock('expo-file-system', () => ({ File, Paths, Directory: Paths.document.constructor }));
    files = jest.requireActual('./unsentFiles');
  });
  return files!;
}

/** Creates a file as a picker does. */
function pickFile(name: string) {
  const file = new File(Paths.cache, name);
  file.create();
  file.write(name);
  return file;
}

test('the copy of a picked file is kept as long as a stored value refers to it', async () => {
  const [video, thumbnail, forgotten] = ['a film.mp4', 'still.jpg', 'other.jpg'].map(pickFile);
  const first = loadUnsentFiles();
  const kept = await first.keepFile({ ...mediaFile(video!.uri), thumbnail: thumbnail!.uri });
  const aside = await first.keepFile(mediaFile(forgotten!.uri));
  const lost = await first.keepFile(mediaFile(forgotten!.uri));
  for (const file of [video, thumbnail, forgotten]) file!.delete();
  await first.sweepUnsentFiles(); // nothing is stored yet
  keyValueStore.set('being-sent', JSON.stringify([kept]));
  deviceStore.set('7 being-sent', JSON.stringify([aside]));

  const second = loadUnsentFiles();
  await second.sweepUnsentFiles();
  // On iOS an update of the app moves the folder.
  const moved = JSON.parse(keyValueStore.text('being-sent')!.replaceAll('/document/', '/elsewhere/'))[0];
  const found = await second.findFile(moved);
  expect(found).toEqual(kept);
  expect(found!.name).toBe('a film.mp4');
  expect([found!.uri, found!.thumbnail!].map((uri) => new File(uri).textSync())).toEqual(['a film.mp4', 'still.jpg']);
  expect(await second.findFile(aside)).toEqual(aside);
  expect(await second.findFile(lost)).toBeNull();

  await second.deleteFile(found!);
  expect(new File(kept.uri).exists).toBe(false);
  expect(new File(kept.thumbnail!).exists).toBe(false);
});

test('a remote file is not copied, and if a copy fails, the original is used', async () => {
  const { keepFile, findFile } = loadUnsentFiles();
  const remote = mediaFile('https://vokari.example/a.jpg');
  expect(await keepFile(remote)).toEqual(remote);
  expect(await findFile(remote)).toEqual(remote);
  const missing = mediaFile('file:///mock/cache/missing.jpg');
  expect(await keepFile(missing)).toEqual(missing);
  expect(await findFile(missing)).toBeNull();
});

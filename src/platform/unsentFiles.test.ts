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
  file.writeSync(name);
  return file;
}

test('the copy of a picked file is kept as long as a stored value refers to it', async () => {
  const [video, thumbnail, photo] = ['a film.mp4', 'still.jpg', 'other.jpg'].map(pickFile);
  const firstRun = loadUnsentFiles();
  const kept = await firstRun.keepFile({ ...mediaFile(video!.uri), thumbnail: thumbnail!.uri });
  const keptForUser7 = await firstRun.keepFile(mediaFile(photo!.uri));
  const notStored = await firstRun.keepFile(mediaFile(photo!.uri));
  for (const file of [video, thumbnail, photo]) file!.delete();
  await firstRun.sweepUnsentFiles(); // deletes no copies of this run, since their references may not be stored yet
  keyValueStore.set('being-sent', JSON.stringify([kept]));
  deviceStore.set('7 being-sent', JSON.stringify([keptForUser7])); // the unsent work of a signed-out user

  const secondRun = loadUnsentFiles();
  const isReadable = jest.spyOn(keyValueStore, 'isReadable').mockReturnValueOnce(false); // the phone is locked
  await secondRun.sweepUnsentFiles();
  expect(await secondRun.findFile(notStored)).toEqual(notStored);
  isReadable.mockRestore();
  await secondRun.sweepUnsentFiles();
  // On iOS an update of the app moves the folder.
  const moved = JSON.parse(keyValueStore.text('being-sent')!.replaceAll('/document/', '/elsewhere/'))[0];
  const found = await secondRun.findFile(moved);
  expect(found).toEqual(kept);
  expect(found!.name).toBe('a film.mp4');
  expect([found!.uri, found!.thumbnail!].map((uri) => new File(uri).textSync())).toEqual(['a film.mp4', 'still.jpg']);
  expect(await secondRun.findFile(keptForUser7)).toEqual(keptForUser7);
  expect(await secondRun.findFile(notStored)).toBeNull();

  await secondRun.deleteFile(found!);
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

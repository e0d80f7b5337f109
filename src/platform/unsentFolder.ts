import { Directory, File, Paths } from 'expo-file-system';
import { toFileUri } from './toFileUri';

// In the documents folder, since the system may empty the cache at any time. On iOS the folder's path changes with each
// update of the app, so files are found by name.
const folder = () => new Directory(Paths.document, 'unsent');

// The functions are asynchronous because a browser needs that (`unsentFolder.web.ts`).
export const unsentFolder = {
  async put(name: string, uri: string): Promise<string> {
    folder().create({ intermediates: true, idempotent: true });
    const copy = new File(folder(), name);
    await new File(toFileUri(uri)).copy(copy); // on iOS a copy needs no extra space
    return copy.uri;
  },
  async find(name: string): Promise<string | null> {
    const copy = new File(folder(), name);
    return copy.exists ? copy.uri : null;
  },
  async remove(name: string): Promise<void> {
    new File(folder(), name).delete();
  },
  names: async (): Promise<string[]> =>
    folder().exists
      ? folder()
          .list()
          .map(({ name }) => name)
      : [],
};

import { Directory, File, Paths } from 'expo-file-system';
import { toFileUri } from './toFileUri';

// Among the documents, since the system empties the cache as it likes. iOS gives the folder another path with each
// update of the app: it is found by its names alone.
const folder = () => new Directory(Paths.document, 'unsent');

export const unsentFolder = {
  async put(name: string, uri: string): Promise<string> {
    folder().create({ intermediates: true, idempotent: true });
    const copy = new File(folder(), name);
    await new File(toFileUri(uri)).copy(copy); // on iOS it shares the room of its original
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

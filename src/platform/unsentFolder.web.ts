import { readBlob } from './web/blobs';

// An object URL is valid until the page closes. So the copy is in the Cache API, and the URL's fragment is its name.
// On insecure origins there is no Cache API: `put` rejects, and the caller uses the original file.
const folder = () => caches.open('unsent');
const cacheKey = (name: string) => `/unsent/${name}`;
const open = (name: string, copy: Blob) => `${URL.createObjectURL(copy)}#${name}`;

export const unsentFolder = {
  async put(name: string, uri: string): Promise<string> {
    const copy = await readBlob(uri);
    await (await folder()).put(cacheKey(name), new Response(copy));
    return open(name, copy);
  },
  async find(name: string): Promise<string | null> {
    const copy = await (await folder()).match(cacheKey(name));
    return copy ? open(name, await copy.blob()) : null;
  },
  async remove(name: string): Promise<void> {
    await (await folder()).delete(cacheKey(name));
  },
  async names(): Promise<string[]> {
    const requests = 'caches' in window ? await (await folder()).keys() : [];
    return requests.map(({ url }) => url.slice(url.lastIndexOf('/') + 1));
  },
};

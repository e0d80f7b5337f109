import { readBlob } from './web/blobs';

// A blob's address dies with the page, so its copy lies in the browser's store, and its name behind the address.
const folder = () => caches.open('unsent'); // only pages of a safe origin have one
const placeOf = (name: string) => `/unsent/${name}`;
const open = (name: string, copy: Blob) => `${URL.createObjectURL(copy)}#${name}`;

export const unsentFolder = {
  async put(name: string, uri: string): Promise<string> {
    const copy = await readBlob(uri);
    await (await folder()).put(placeOf(name), new Response(copy));
    return open(name, copy);
  },
  async find(name: string): Promise<string | null> {
    const copy = await (await folder()).match(placeOf(name));
    return copy ? open(name, await copy.blob()) : null;
  },
  async remove(name: string): Promise<void> {
    await (await folder()).delete(placeOf(name));
  },
  async names(): Promise<string[]> {
    const places = 'caches' in window ? await (await folder()).keys() : [];
    return places.map(({ url }) => url.slice(url.lastIndexOf('/') + 1));
  },
};

import { createStore } from 'zustand/vanilla';
import { compress } from '@/platform/compressor';
import { deleteCopy } from '@/platform/files';
import { pickMedia } from '@/platform/picker';

export type Side = 'front' | 'back';

/** Addresses of the two photos; empty = none. */
type Photos = Record<Side, string>;

const none: Photos = { front: '', back: '' };

/** The photos of an identity document. A copy that the app has made is deleted as soon as nothing needs it. */
export function createIdentityPhotos() {
  const store = createStore<Photos>(() => none);
  const copies = new Set<string>();
  let beingSent: string[] = [];
  let isPicking = false;
  let discards = 0;

  function sweep() {
    const needed = [...Object.values(store.getState()), ...beingSent];
    for (const uri of copies) {
      if (needed.includes(uri)) continue;
      copies.delete(uri);
      deleteCopy(uri);
    }
  }

  function show(photos: Partial<Photos>) {
    store.setState(photos);
    sweep();
  }

  return {
    store,

    /** Rejects when the picture can't be used. */
    async pick(side: Side): Promise<void> {
      if (isPicking) return;
      isPicking = true;
      const began = discards;
      const made: string[] = [];
      try {
        const picked = await pickMedia({ kind: 'image', quality: 0.5 });
        if (!picked) return;
        made.push(picked.uri);
        const small = await compress('image', picked.uri);
        made.push(small);
        if (began === discards) store.setState({ [side]: small });
      } finally {
        isPicking = false;
        made.forEach((uri) => copies.add(uri));
        sweep();
      }
    },

    remove: (side: Side) => show({ [side]: '' }),

    /** Also what is still being picked. */
    discard() {
      discards++;
      show(none);
    },

    /** The photos of this moment stay on the phone until the work has ended: an upload reads them as it goes. */
    async keepDuring(work: () => Promise<void>): Promise<void> {
      beingSent = Object.values(store.getState());
      try {
        await work();
      } finally {
        beingSent = [];
        sweep();
      }
    },
  };
}

import { createStore } from 'zustand/vanilla';
import { attachFile, removePendingFiles } from '@/core/media/pendingFiles';
import { inLanguage } from '@/i18n/i18n';
import { compress } from '@/platform/compressor';
import { deleteCopy } from '@/platform/files';
import { isNewerChoice, type MediaFile } from '@/platform/mediaFile';
import { pickMedia } from '@/platform/picker';

export type Side = 'front' | 'back';

/** The file addresses of the two photos. Empty if there is none. */
type Photos = Record<Side, string>;

const none: Photos = { front: '', back: '' };

/** Names a photo that is on its way: the phone's library doesn't tell the name of its file. */
const nameOf = (side: Side) =>
  side === 'front'
    ? inLanguage('la photo du recto', 'the photo of the front')
    : inLanguage('la photo du verso', 'the photo of the back');

/** The photos of an identity document. The app deletes its copies as soon as they are no longer needed. */
export function createIdentityPhotos() {
  const store = createStore<Photos>(() => none);
  const copies = new Set<string>();
  /** The files from which the shown photos were made. */
  const chosen: Partial<Record<Side, MediaFile>> = {};
  let beingSent: string[] = [];
  let discards = 0;

  function deleteUnusedCopies() {
    const needed = [...Object.values(store.getState()), ...beingSent];
    for (const uri of copies) {
      if (needed.includes(uri)) continue;
      copies.delete(uri);
      deleteCopy(uri);
    }
  }

  function show(photos: Partial<Photos>) {
    store.setState(photos);
    deleteUnusedCopies();
  }

  return {
    store,

    async pick(side: Side): Promise<void> {
      // Not in `copies` yet: another action would delete these files as unused while they are compressed.
      const newCopies: string[] = [];
      await attachFile(
        { form: store, kind: 'media' },
        async (onChosen) => {
          const picked = await pickMedia({ kind: 'image', quality: 0.5 }, () => onChosen(nameOf(side)));
          if (picked) newCopies.push(picked.uri);
          return picked;
        },
        async (picked) => {
          const discardsBefore = discards;
          const compressed = await compress('image', picked.uri);
          newCopies.push(compressed);
          // A slow photo must not replace one that was chosen after it.
          if (discardsBefore !== discards || isNewerChoice(chosen[side], picked)) return;
          chosen[side] = picked;
          store.setState({ [side]: compressed });
        },
      );
      newCopies.forEach((uri) => copies.add(uri));
      deleteUnusedCopies();
    },

    remove(side: Side) {
      delete chosen[side];
      show({ [side]: '' });
    },

    /** Removes both photos. A photo that is still being picked is ignored. */
    discard() {
      discards++;
      removePendingFiles(store);
      show(none);
    },

    /** Keeps the current photos on the phone until `work` ends, since an upload reads the files while it runs. */
    async keepDuring(work: () => Promise<void>): Promise<void> {
      beingSent = Object.values(store.getState());
      try {
        await work();
      } finally {
        beingSent = [];
        deleteUnusedCopies();
      }
    },
  };
}

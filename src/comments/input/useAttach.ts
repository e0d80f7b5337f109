import { useEffect } from 'react';
import { attachSound } from '@/core/media/attachSound';
import { attachFile, removePendingFiles } from '@/core/media/pendingFiles';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';

/** In seconds: a comment may have a video of any length. */
const ANY_LENGTH = 86_400;

/** A comment has only one file, so a new one cancels all that are still arriving. */
const replaces = () => true;

/**
 * Picks the only file of a comment. The buttons that add and remove it are hidden without text, so a file that arrives
 * after the user has erased or sent the text is ignored.
 */
export function useAttach(draftKey: string, hasText: boolean, onFile: (file: MediaFile) => void) {
  useEffect(() => {
    if (!hasText) removePendingFiles(draftKey);
  }, [hasText, draftKey]);

  return {
    attachCapture: (capture: MediaFile) =>
      void attachFile({ form: draftKey, kind: 'media', replaces }, () => Promise.resolve(capture), onFile),
    handleOpenMediaPicker: () =>
      void attachFile(
        { form: draftKey, kind: 'media', replaces },
        (onChosen) => pickMedia({ kind: 'all', maxSeconds: ANY_LENGTH }, onChosen),
        onFile,
      ),
    pickerAudio: () => void attachSound({ form: draftKey, replaces }, onFile),
    /** The "GIF" button. */
    pickDocument: () =>
      void attachFile(
        { form: draftKey, kind: 'document', replaces },
        (onChosen) => pickFile('image/gif', onChosen),
        onFile,
      ),
  };
}

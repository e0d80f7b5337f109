import { useEffect, useRef } from 'react';
import { pickSound } from '@/core/media/pickSound';
import { session } from '@/core/session/session';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';

/** In seconds: a comment may have a video of any length. */
const ANY_LENGTH = 86_400;

/**
 * Picks the file of a comment. A file is ignored if the user has picked another one meanwhile, or has erased or sent
 * the text.
 */
export function useAttach(
  hasText: boolean,
  onFile: (file: MediaFile) => void,
  onReading: (isReading: boolean) => void,
) {
  const lastPick = useRef(0);
  useEffect(() => {
    if (hasText) return;
    lastPick.current++;
    onReading(false);
  }, [hasText, onReading]);

  async function choose(pick: () => Promise<MediaFile | null>) {
    const pickId = ++lastPick.current;
    const signal = session.signal();
    onReading(true); // reading a video may take seconds
    const file = await pick().catch(() => null);
    if (pickId !== lastPick.current || signal.aborted) return;
    onReading(false);
    if (file) onFile(file);
  }

  return {
    handleOpenMediaPicker: () => void choose(() => pickMedia({ kind: 'all', maxSeconds: ANY_LENGTH })),
    pickerAudio: () => void choose(pickSound),
    pickDocument: () => void choose(() => pickFile('image/gif')),
  };
}

import { useEffect, useRef } from 'react';
import { pickSound } from '@/core/media/pickSound';
import { session } from '@/core/session/session';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';

/** In seconds: a comment takes any video. */
const ANY_LENGTH = 86_400;

/**
 * The ways to a comment's one file. A pick that is cancelled, fails or is overtaken changes nothing; so does one that is
 * ready only after its text was erased or sent.
 */
export function useAttach(
  hasText: boolean,
  onFile: (file: MediaFile) => void,
  onReading: (isReading: boolean) => void,
) {
  const last = useRef(0);
  useEffect(() => {
    if (hasText) return;
    last.current++;
    onReading(false);
  }, [hasText, onReading]);

  async function choose(pick: () => Promise<MediaFile | null>) {
    const choice = ++last.current;
    const signal = session.signal();
    onReading(true); // a phone may need seconds for a video
    const file = await pick().catch(() => null);
    if (choice !== last.current || signal.aborted) return;
    onReading(false);
    if (file) onFile(file);
  }

  return {
    handleOpenMediaPicker: () => void choose(() => pickMedia({ kind: 'all', maxSeconds: ANY_LENGTH })),
    pickerAudio: () => void choose(pickSound),
    pickDocument: () => void choose(() => pickFile('image/gif')),
  };
}

import { useRef } from 'react';
import { compressMedia } from '@/core/media/compressMedia';
import { pickSound } from '@/core/media/pickSound';
import { session } from '@/core/session/session';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';

/** In seconds: a comment takes any video. */
const ANY_LENGTH = 86_400;

/**
 * The ways to a comment's one file. The last choice wins: it calls off a compression that still runs. A pick that is
 * cancelled or fails changes nothing.
 */
export function useAttach(onFile: (file?: MediaFile) => void, onCompressing: (percent?: number) => void) {
  const compression = useRef<AbortController>(null);

  function callOff() {
    compression.current?.abort();
    onCompressing();
  }

  function attach(file?: MediaFile) {
    callOff();
    onFile(file);
  }

  async function compressAndAttach(file: MediaFile, ofSession: AbortSignal) {
    callOff();
    const life = (compression.current = new AbortController());
    const { signal } = life;
    const abort = () => life.abort();
    const onProgress = (fraction: number) => {
      if (file.kind === 'video' && !signal.aborted) onCompressing(Math.round(fraction * 100));
    };
    ofSession.addEventListener('abort', abort);
    onProgress(0);
    const smaller = await compressMedia(file, { signal, onProgress }).catch(() => null);
    ofSession.removeEventListener('abort', abort);
    if (signal.aborted) return;
    if (smaller) attach(smaller);
    else callOff();
  }

  async function choose(pick: () => Promise<MediaFile | null>) {
    const signal = session.signal();
    const file = await pick().catch(() => null);
    if (!file || signal.aborted) return;
    await compressAndAttach(file, signal);
  }

  return {
    attach,
    handleOpenMediaPicker: () => void choose(() => pickMedia({ kind: 'all', maxSeconds: ANY_LENGTH })),
    pickerAudio: () => void choose(pickSound),
    pickDocument: () => void choose(() => pickFile('image/gif')),
  };
}

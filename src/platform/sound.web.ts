import { microphone, pauseOtherPlayers, reportPlaying } from './audioSession';
import type { Sound, SoundStatus } from './sound';
import { clearMedia, mediaStatus, onMediaChange, startMedia } from './web/mediaElement';

export type { Sound, SoundStatus };

/** Uses the browser's audio element: the phones' library doesn't report the end of a sound or a refused start there. */
export function openSound(uri: string, { loop = false }: { loop?: boolean } = {}): Sound {
  const element = new Audio(uri);
  element.loop = loop;
  const controller = new AbortController();
  const pause = () => element.pause();
  const status = () => {
    const now = mediaStatus(element);
    const failed = element.error !== null;
    return { ...now, loaded: now.loaded && !failed, failed };
  };
  onMediaChange(element, () => reportPlaying(pause, status().playing), controller.signal);
  element.addEventListener('error', pause, { signal: controller.signal });

  return {
    play() {
      if (controller.signal.aborted || microphone.isOpen()) return;
      pauseOtherPlayers(pause);
      startMedia(element);
    },
    pause,
    stop() {
      element.pause();
      element.currentTime = 0;
    },
    seek(positionMs) {
      element.currentTime = positionMs / 1000;
    },
    setRate(rate) {
      element.playbackRate = rate;
    },
    status,
    onStatus(listener) {
      const listening = new AbortController();
      const signal = AbortSignal.any([controller.signal, listening.signal]);
      const notify = () => listener(status());
      onMediaChange(element, notify, signal);
      element.addEventListener('error', notify, { signal });
      return () => listening.abort();
    },
    release() {
      controller.abort();
      reportPlaying(pause, false);
      clearMedia(element);
    },
  };
}

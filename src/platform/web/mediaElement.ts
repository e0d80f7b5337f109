const changes = [
  'loadeddata',
  'durationchange',
  'timeupdate',
  'play',
  'playing',
  'waiting',
  'pause',
  'seeked',
  'ended',
];

/** Calls the listener when the position, the duration or the state of a media element changes. */
export function onMediaChange(element: HTMLMediaElement, listener: () => void, signal?: AbortSignal): void {
  for (const change of changes) element.addEventListener(change, listener, { signal });
}

/** Starts an element. It stays paused if the browser refuses, or if it is paused meanwhile. */
export function startMedia(element: HTMLMediaElement): void {
  element.play().catch(() => {});
}

/** Stops playing and loading, and frees the loaded data. */
export function clearMedia(element: HTMLMediaElement): void {
  element.pause();
  element.removeAttribute('src');
  element.load();
}

export function mediaStatus(element: HTMLMediaElement) {
  const lengthMs = Number.isFinite(element.duration) ? Math.round(element.duration * 1000) : 0;
  return {
    loaded: element.readyState >= HTMLMediaElement.HAVE_METADATA, // the state returns to this value while seeking
    playing: !element.paused && !element.ended,
    buffering: !element.paused && element.readyState < HTMLMediaElement.HAVE_FUTURE_DATA && !element.ended,
    positionMs: element.ended ? lengthMs : Math.round(element.currentTime * 1000),
    lengthMs,
  };
}

/** Loads an element until its first frame is available. */
export function loadMedia(element: HTMLMediaElement, uri: string): Promise<void> {
  return new Promise((resolve, reject) => {
    element.addEventListener('loadeddata', () => resolve(), { once: true });
    element.addEventListener(
      'error',
      () => reject(new Error(element.error?.message || 'The file can not be played.')),
      {
        once: true,
      },
    );
    element.preload = 'auto';
    element.src = uri;
  });
}

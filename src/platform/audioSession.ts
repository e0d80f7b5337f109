import type { Unsubscribe } from './unsubscribe';

// No sound or video plays while the microphone is open, since it would be recorded. On iOS players and recorders also
// share one audio session: a player that has just started or stopped may still change it.

/** The time that the libraries need to release the audio session after a player has stopped. */
const SETTLE_MS = 300;

type Pause = () => void;

const playing = new Set<Pause>();
const listeners = new Set<() => void>();
let isOpen = false;
let settledAt = 0;

function setOpen(open: boolean) {
  isOpen = open;
  listeners.forEach((listener) => listener());
}

export const microphone = {
  /** While this is true, no player may start. */
  isOpen: () => isOpen,

  onChange(listener: () => void): Unsubscribe {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },

  /** Pauses all players, and resolves when a recording can begin. Rejects if another recording is running. */
  async open(): Promise<void> {
    if (isOpen) throw new Error('The microphone is in use.');
    setOpen(true);
    pauseOtherPlayers();
    const waitMs = Math.min(settledAt - Date.now(), SETTLE_MS);
    if (waitMs > 0) await new Promise<void>((settled) => setTimeout(settled, waitMs));
  },

  close: () => setOpen(false),
};

/** Call it before a player starts: only one may play. Otherwise Android would lower the volume of a playing video. */
export function pauseOtherPlayers(own?: Pause): void {
  for (const pause of [...playing]) {
    if (pause === own) continue;
    pause();
    reportPlaying(pause, false);
  }
}

/** Every player reports when it starts and stops. Its `pause` function identifies it. */
export function reportPlaying(pause: Pause, isPlaying: boolean): void {
  if (isPlaying) playing.add(pause);
  else if (playing.delete(pause)) settledAt = Date.now() + SETTLE_MS;
}

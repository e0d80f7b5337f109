import type { Unsubscribe } from './unsubscribe';

// Nothing plays while the microphone is open. On iOS players and recorders share one audio session, and the libraries
// change it unasked: a video that starts or pauses sets it to playback only, and a sound that pauses or ends switches it
// off a tenth of a second later. Either ends a recording.

/** Until the libraries have done with the session, after a player has stopped. */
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
  /** No player may start now. */
  isOpen: () => isOpen,

  onChange(listener: () => void): Unsubscribe {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },

  /** Pauses all that plays, and ends when a recording can begin. Rejects when another has the microphone. */
  async open(): Promise<void> {
    if (isOpen) throw new Error('The microphone is in use.');
    setOpen(true);
    pauseOtherPlayers();
    const waitMs = Math.min(settledAt - Date.now(), SETTLE_MS);
    if (waitMs > 0) await new Promise<void>((settled) => setTimeout(settled, waitMs));
  },

  close: () => setOpen(false),
};

/** What its user starts is heard alone. Told before it starts, or Android would lower a film instead, and leave it so. */
export function pauseOtherPlayers(own?: Pause): void {
  for (const pause of [...playing]) {
    if (pause === own) continue;
    pause();
    reportPlaying(pause, false);
  }
}

/** Every player tells when it starts and stops; it is known by the function that pauses it. */
export function reportPlaying(pause: Pause, isPlaying: boolean): void {
  if (isPlaying) playing.add(pause);
  else if (playing.delete(pause)) settledAt = Date.now() + SETTLE_MS;
}

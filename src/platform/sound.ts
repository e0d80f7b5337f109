import { createAudioPlayer } from 'expo-audio';

import { setAudioMode } from './audioMode';
import type { Remove } from './remove';

export type SoundStatus = { loaded: boolean; playing: boolean; atMs: number; lengthMs: number; rate: number };

export type Sound = {
  play(): void;
  pause(): void;
  replay(): void;
  /** Back to the start. */
  stop(): void;
  seek(atMs: number): void;
  setRate(rate: number): void;
  status(): SoundStatus;
  onStatus(listener: (status: SoundStatus) => void): Remove;
  /** Also right while it loads. */
  release(): void;
};

let mode: Promise<void> | undefined;

/** Loads a sound; it does not start by itself. */
export function openSound(uri: string, { loop = false }: { loop?: boolean } = {}): Sound {
  mode ??= setAudioMode({ recording: false }).catch(() => void (mode = undefined));

  const player = createAudioPlayer({ uri }, { updateInterval: 250 });
  player.loop = loop;
  player.shouldCorrectPitch = true;
  const listeners = new Set<(status: SoundStatus) => void>();
  let released = false;
  let loaded = false;
  let ended = false;
  let presses = 0; // a later press overtakes a start that still waits for its seek

  const status = (): SoundStatus => {
    if (released) return { loaded: false, playing: false, atMs: 0, lengthMs: 0, rate: 1 };
    loaded ||= player.isLoaded;
    const lengthMs = Math.round(player.duration * 1000);
    // The last position that a player reports lies a little before its end.
    const atMs = ended ? lengthMs : Math.min(Math.round(player.currentTime * 1000), lengthMs);
    return { loaded, playing: player.playing && !ended, atMs, lengthMs, rate: player.playbackRate || 1 };
  };
  const subscription = player.addListener('playbackStatusUpdate', ({ didJustFinish }) => {
    if (didJustFinish && !loop) ended = true;
    const now = status();
    listeners.forEach((listener) => listener(now));
  });
  const moveTo = (atMs: number, then?: () => void) => {
    ended = false;
    const press = ++presses;
    player.seekTo(atMs / 1000).then(
      () => press === presses && !released && then?.(),
      () => {}, // the next status shows where it is
    );
  };
  const guarded =
    <Args extends unknown[]>(work: (...args: Args) => void) =>
    (...args: Args) => {
      if (!released) work(...args);
    };
  const replay = guarded(() => moveTo(0, () => player.play()));

  return {
    play: guarded(() => (ended ? replay() : player.play())),
    pause: guarded(() => {
      presses++;
      player.pause();
    }),
    replay,
    stop: guarded(() => {
      player.pause();
      moveTo(0);
    }),
    seek: guarded((atMs: number) => moveTo(atMs)),
    setRate: guarded((rate: number) => player.setPlaybackRate(rate, 'high')),
    status,
    onStatus(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    release: guarded(() => {
      released = true;
      listeners.clear();
      subscription.remove();
      player.pause();
      player.release();
    }),
  };
}

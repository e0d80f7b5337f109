import { createAudioPlayer } from 'expo-audio';
import { disposePlayer, endSession, ensurePlayingMode, holdSessionForSound } from './audioMode';
import { microphone, pauseOtherPlayers, reportPlaying } from './audioSession';
import type { Unsubscribe } from './unsubscribe';

/** `failed` is final: the sound can't be read, or an error has ended it. A buffering sound is still `playing`. */
export type SoundStatus = {
  loaded: boolean;
  failed: boolean;
  playing: boolean;
  buffering: boolean;
  positionMs: number;
  lengthMs: number;
};

export type Sound = {
  /** After the end, it plays from the start again. Does nothing while the microphone is open. */
  play(): void;
  pause(): void;
  /** Seeks to the start. */
  stop(): void;
  seek(positionMs: number): void;
  setRate(rate: number): void;
  status(): SoundStatus;
  onStatus(listener: (status: SoundStatus) => void): Unsubscribe;
  /** May be called while the sound is still loading. */
  release(): void;
};

/** Loads a sound without playing it. */
export function openSound(uri: string, { loop = false }: { loop?: boolean } = {}): Sound {
  ensurePlayingMode();

  const player = createAudioPlayer({ uri }, { updateInterval: 250 });
  player.loop = loop;
  player.shouldCorrectPitch = true;
  const listeners = new Set<(status: SoundStatus) => void>();
  let released = false;
  let loaded = player.isLoaded;
  let failed = false;
  let started = false;
  let ended = false;
  let seeking: { positionMs: number } | undefined;

  const status = (): SoundStatus => {
    if (released) return { loaded: false, failed, playing: false, buffering: false, positionMs: 0, lengthMs: 0 };
    const lengthMs = Math.round(player.duration * 1000);
    // The last position that a player reports is a little before the end.
    const positionMs = ended
      ? lengthMs
      : (seeking?.positionMs ?? Math.min(Math.round(player.currentTime * 1000), lengthMs));
    const buffering = started && player.isBuffering;
    const playing = (started && player.playing) || buffering; // the system may pause it: a call, unplugged headphones
    return { loaded, failed, playing, buffering, positionMs, lengthMs };
  };
  const notify = () => {
    const now = status();
    listeners.forEach((listener) => listener(now));
  };
  /** Pauses for another player. The audio session stays active, since that player needs it. */
  const pauseForOther = () => {
    if (!started) return;
    started = false;
    player.pause();
    reportPlaying(pauseForOther, false);
    notify();
  };
  const pause = () => {
    if (!started) return;
    pauseForOther();
    endSession();
  };
  const seek = (positionMs: number) => {
    if (released) return;
    ended = false;
    const target = { positionMs };
    seeking = target;
    const arrived = () => {
      if (seeking === target) seeking = undefined; // otherwise a later seek is still running
    };
    player.seekTo(positionMs / 1000, 0, 0).then(arrived, arrived);
  };
  const subscription = player.addListener('playbackStatusUpdate', ({ isLoaded, didJustFinish, error }) => {
    failed ||= !!error;
    loaded = !failed && (loaded || isLoaded);
    const finished = didJustFinish && !loop;
    ended ||= finished;
    if (started && (finished || error))
      pause(); // otherwise Android would continue at the next seek
    else notify();
  });

  return {
    play() {
      if (released || microphone.isOpen()) return;
      if (ended) seek(0);
      pauseOtherPlayers(pauseForOther);
      holdSessionForSound();
      player.volume = 1; // a call may have lowered the volume on iOS
      player.play();
      started = true;
      reportPlaying(pauseForOther, true);
      notify();
    },
    pause,
    stop() {
      pause();
      seek(0);
    },
    seek,
    setRate(rate) {
      if (!released) player.setPlaybackRate(rate, 'high');
    },
    status,
    onStatus(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    release() {
      if (released) return;
      released = true;
      listeners.clear();
      subscription.remove();
      pause();
      disposePlayer(player);
    },
  };
}

import { type VideoPlayer, VideoView as PlayerView, useVideoPlayer } from 'expo-video';
import {
  type ReactElement,
  type Ref,
  type RefObject,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import { isRemote } from './isRemote';
import { microphone, pauseOtherPlayers, reportPlaying } from './microphone';

export type VideoStatus = { loaded: boolean; playing: boolean; buffering: boolean; atMs: number; lengthMs: number };

export type VideoHandle = {
  /** Resolves when the video is loaded or loading was cancelled. Rejects if it can't be loaded. */
  load(uri: string, options: { play: boolean; loop: boolean }): Promise<void>;
  unload(): void;
  /** Does nothing while the microphone is open. */
  play(): void;
  pause(): void;
  /** Seeks to the start. */
  stop(): void;
  enterFullScreen(): void;
};

export type VideoProps = {
  ref: Ref<VideoHandle>;
  fit: 'contain' | 'cover';
  controls: boolean;
  style?: ViewStyle;
  onStatus?: (status: VideoStatus) => void;
  /** A video that was loaded can't go on. */
  onError?: () => void;
  onFullScreenLeft?: () => void;
};

type Film = {
  key: number;
  uri: string;
  isCached: boolean;
  loop: boolean;
  loaded: () => void;
  failed: (reason: Error) => void;
};

let films = 0;

/** Videos that failed with the cache. They are loaded without it next time: iOS caches only files with a video MIME type. */
const pastCache = new Set<string>();

/** Empty until `load()`. */
export function VideoView({ ref, style, ...shown }: VideoProps): ReactElement {
  const [wanted, setWanted] = useState<Film | null>(null);
  const [film, setFilm] = useState<Film | null>(null);
  const latest = useRef<Film | null>(null);
  const player = useRef<VideoPlayer | null>(null);
  const view = useRef<PlayerView>(null);
  const plays = useRef(false); // the user's last choice, also while the player is being created

  // Creating the view or pressing the native controls would end a recording, so they wait until it is over.
  const isRecording = useSyncExternalStore(microphone.onChange, microphone.isOpen);
  if (!isRecording && film !== wanted) setFilm(wanted);

  useImperativeHandle(ref, () => {
    const show = (next: Film | null) => {
      latest.current?.loaded(); // loading was cancelled
      latest.current = next;
      setWanted(next);
    };
    const pause = () => {
      plays.current = false;
      player.current?.pause();
    };
    return {
      load: (uri, { play, loop }) =>
        new Promise((loaded, failed) => {
          plays.current = play && !microphone.isOpen();
          show({ key: ++films, uri, isCached: isRemote(uri) && !pastCache.has(uri), loop, loaded, failed });
        }),
      unload: () => show(null),
      play() {
        if (microphone.isOpen()) return;
        plays.current = true;
        player.current?.play();
      },
      pause,
      stop() {
        pause();
        if (player.current) player.current.currentTime = 0;
      },
      enterFullScreen: () => void view.current?.enterFullscreen().catch(() => {}),
    };
  }, []);

  return (
    <View style={[style, isRecording && { pointerEvents: 'none' }]}>
      {film && <FilmView key={film.key} film={film} playerRef={player} view={view} plays={plays} {...shown} />}
    </View>
  );
}

type FilmProps = Omit<VideoProps, 'ref' | 'style'> & {
  film: Film;
  playerRef: Ref<VideoPlayer>;
  view: RefObject<PlayerView | null>;
  plays: RefObject<boolean>;
};

/** A loaded video. Its player is released on unmount. */
function FilmView({ film, playerRef, view, plays, ...shown }: FilmProps) {
  const { uri, isCached, loop, loaded, failed } = film;
  const player = useVideoPlayer({ uri, useCaching: isCached }, (made) => {
    made.loop = loop;
    made.timeUpdateEventInterval = 0.25;
  });
  useImperativeHandle(playerRef, () => player, [player]);
  const listeners = useRef(shown);
  useEffect(() => {
    listeners.current = shown;
  });

  useEffect(() => {
    let isLoaded = false;
    const pause = () => player.pause();
    const change = () => {
      reportPlaying(pause, player.playing || player.status === 'loading'); // it may start automatically after loading
      if (player.status === 'readyToPlay' && !isLoaded) {
        isLoaded = true;
        loaded();
      }
      listeners.current.onStatus?.({
        loaded: isLoaded,
        playing: player.playing,
        buffering: player.status === 'loading',
        atMs: Math.round(player.currentTime * 1000),
        lengthMs: Math.round(player.duration * 1000),
      });
    };
    const follow = () => {
      if (player.status !== 'error') return change();
      if (isCached) pastCache.add(uri);
      else pastCache.delete(uri);
      if (isLoaded) listeners.current.onError?.();
      else failed(new Error('The video can not be played.'));
    };
    const subscriptions = [
      player.addListener('statusChange', follow),
      player.addListener('playingChange', ({ isPlaying }) => {
        if (isPlaying) pauseOtherPlayers(pause);
        change();
      }),
      player.addListener('timeUpdate', change),
      player.addListener('playToEnd', change),
    ];
    follow(); // it may have loaded or failed already: then there is no further event
    reportPlaying(pause, true);
    if (plays.current) player.play();
    return () => {
      reportPlaying(pause, false);
      subscriptions.forEach((subscription) => subscription.remove());
      loaded(); // loading was cancelled
    };
  }, [player, plays, loaded, failed, uri, isCached]);

  return (
    <PlayerView
      ref={view}
      player={player}
      style={StyleSheet.absoluteFill}
      contentFit={shown.fit}
      nativeControls={shown.controls}
      fullscreenOptions={{ enable: true }}
      onFullscreenExit={() => shown.onFullScreenLeft?.()}
    />
  );
}

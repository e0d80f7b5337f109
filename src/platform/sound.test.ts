import { createAudioPlayer } from 'expo-audio';
import { openSound } from './sound';

jest.mock('expo-audio', () => ({ createAudioPlayer: jest.fn(), setAudioModeAsync: async () => {} }));

function openOnPhone() {
  const player = {
    isLoaded: true,
    isBuffering: false,
    playing: false,
    duration: 3,
    currentTime: 2.96, // players never report the exact end
    play: jest.fn(() => void (player.playing = true)),
    pause: jest.fn(() => void (player.playing = false)),
    setPlaybackRate: jest.fn(),
    remove: jest.fn(),
    release: jest.fn(),
    seekTo: jest.fn(async (_seconds: number) => {}),
    addListener: jest.fn((_event: string, _listener: (status: object) => void) => ({ remove() {} })),
  };
  jest.mocked(createAudioPlayer).mockReturnValue(player as never);
  const sound = openSound('file:///note.m4a');
  return { sound, player, report: player.addListener.mock.calls[0]![1] };
}

test('after its end, a sound shows the full duration, and plays from the start again', () => {
  const { sound, player, report } = openOnPhone();
  sound.play();
  report({ didJustFinish: true });
  expect(sound.status()).toMatchObject({ playing: false, positionMs: 3000, lengthMs: 3000 });
  expect(player.pause).toHaveBeenCalled();
  sound.play();
  expect(player.seekTo.mock.lastCall?.[0]).toBe(0);
  expect(sound.status()).toMatchObject({ playing: true, positionMs: 0 });
});

test('a sound counts as playing while it is buffering, but not after the phone has paused it', () => {
  const { sound, player } = openOnPhone();
  sound.play();
  Object.assign(player, { playing: false, isBuffering: true });
  expect(sound.status().playing).toBe(true);
  player.isBuffering = false;
  expect(sound.status().playing).toBe(false);
});

test('an error ends a sound for good, whatever the player reports afterwards', () => {
  const { sound, report } = openOnPhone();
  sound.play();
  report({ error: 'Source error' });
  expect(sound.status()).toMatchObject({ loaded: false, failed: true, playing: false });
  report({ isLoaded: true, error: null });
  expect(sound.status()).toMatchObject({ loaded: false, failed: true });
});

test('a sound pauses the other one when it starts, and each keeps its own speed', () => {
  const [first, second] = [openOnPhone(), openOnPhone()];
  const shownAsPlaying = () => [first, second].map(({ sound }) => sound.status().playing);
  first.sound.setRate(1.5);
  first.sound.play();
  second.sound.play();
  expect(shownAsPlaying()).toEqual([false, true]);
  expect([first, second].map(({ player }) => player.playing)).toEqual([false, true]);
  first.sound.play();
  expect(first.player.setPlaybackRate.mock.lastCall![0]).toBe(1.5);
  expect(shownAsPlaying()).toEqual([true, false]);
});

import { createAudioPlayer } from 'expo-audio';

import { openSound } from './sound';

jest.mock('expo-audio', () => ({ createAudioPlayer: jest.fn(), setAudioModeAsync: async () => {} }));

function openOnPhone() {
  const player = {
    isLoaded: true,
    playing: false,
    duration: 3,
    currentTime: 2.96,
    playbackRate: 1,
    play: jest.fn(),
    pause: jest.fn(),
    release: jest.fn(),
    seekTo: jest.fn(async () => {}),
    addListener: jest.fn((_event: string, _listener: (status: { didJustFinish: boolean }) => void) => ({
      remove() {},
    })),
  };
  jest.mocked(createAudioPlayer).mockReturnValue(player as never);
  const sound = openSound('file:///note.m4a');
  return { sound, player, finish: () => player.addListener.mock.calls[0]![1]({ didJustFinish: true }) };
}

test('a sound that has ended stands at its end and plays from the start again', async () => {
  const { sound, player, finish } = openOnPhone();
  finish();
  expect(sound.status()).toMatchObject({ playing: false, atMs: 3000, lengthMs: 3000 });
  sound.play();
  await Promise.resolve();
  expect(player.seekTo).toHaveBeenCalledWith(0);
  expect(player.play).toHaveBeenCalledTimes(1);
});

test.each(['pause', 'release'] as const)('a start that waits for its seek is overtaken by %s', async (press) => {
  const { sound, player } = openOnPhone();
  sound.replay();
  sound[press]();
  await Promise.resolve();
  sound.onStatus(() => {});
  expect(player.play).not.toHaveBeenCalled();
});

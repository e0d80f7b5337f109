import { act, renderHook } from '@testing-library/react-native';
import { fileCache } from '@/platform/files';
import { pauseOtherPlayers } from '@/platform/microphone';
import { openSound, type SoundStatus } from '@/platform/sound';
import { useSound } from './useSound';

jest.mock('@/platform/files', () => ({ fileCache: { find: jest.fn(), keep: jest.fn() } }));
jest.mock('@/platform/sound', () => ({ openSound: jest.fn() }));

const { find, keep } = jest.mocked(fileCache);
const remote = 'https://media.example/note.m4a';

function fakeSound(uri: string) {
  const status: SoundStatus = {
    loaded: true,
    failed: false,
    playing: false,
    buffering: false,
    atMs: 0,
    lengthMs: 5000,
  };
  return {
    uri,
    isReleased: false,
    status: () => status,
    onStatus() {},
    play: jest.fn(),
    setRate() {},
    release() {
      this.isReleased = true;
    },
  };
}

let sounds: ReturnType<typeof fakeSound>[];
const loadedSounds = () => sounds.filter(({ isReleased }) => !isReleased).map(({ uri }) => uri);
const show = (address: string) => renderHook((now: string) => useSound(now), { initialProps: address });

beforeEach(() => {
  sounds = [];
  find.mockReset().mockResolvedValue(null);
  keep.mockReset().mockRejectedValue(new Error('The disk is full.'));
  jest.mocked(openSound).mockImplementation((uri) => {
    sounds.push(fakeSound(uri));
    return sounds.at(-1) as never;
  });
});

test.each([
  ['a file of the phone', 'blob:http://localhost/1', 'blob:http://localhost/1'],
  ['a sound of which a copy can be made', remote, 'file:///note.m4a'],
  ['a sound of which none can be made', `${remote}?full`, `${remote}?full`],
])('where %s is played from, loaded once', async (_, address, source) => {
  keep.mockImplementation(async (from) => (from === remote ? 'file:///note.m4a' : Promise.reject(new Error())));
  await show(address);
  expect(loadedSounds()).toEqual([source]);
});

test.each([
  ['is on its way', null, remote],
  ['is only being looked for', 'file:///note.m4a', 'file:///note.m4a'],
])("a sound that is pressed while its copy %s needn't wait for it", async (_, copy, source) => {
  keep.mockReturnValue(new Promise(() => {}));
  find.mockResolvedValue(copy);
  const { result } = await show(remote);
  expect([result.current.phase, sounds]).toEqual(['coming', []]);
  await act(result.current.toggle);
  expect(loadedSounds()).toEqual([source]);
  expect(sounds[0]!.play).toHaveBeenCalledTimes(1);
});

test('nothing stays loaded for an older address, or for a player that has gone', async () => {
  const answers: ((copy: null) => void)[] = [];
  find.mockImplementation(() => new Promise((answer) => answers.push(answer)));
  const answer = () => act(async () => answers.shift()?.(null));

  const { rerender, unmount } = await show(remote);
  await rerender('file:///new.m4a');
  await answer();
  expect(loadedSounds()).toEqual(['file:///new.m4a']);

  await rerender(remote);
  await unmount();
  await answer();
  expect(loadedSounds()).toEqual([]);
});

test('a copy that can not be opened has failed, and a press tries the address itself', async () => {
  find.mockResolvedValue('file:///broken.m4a');
  jest.mocked(openSound).mockImplementationOnce(() => {
    throw new Error('No sound.');
  });
  const { result } = await show(remote);
  expect(result.current.phase).toBe('failed');
  await act(result.current.toggle);
  expect([result.current.phase, loadedSounds()]).toEqual(['paused', [remote]]);
});

test('a new address shows nothing of the old one', async () => {
  const { result, rerender } = await show('file:///old.m4a');
  await act(result.current.nextRate);
  expect(result.current).toMatchObject({ phase: 'paused', lengthMs: 5000, rate: 1.3 });
  await rerender('');
  expect(result.current).toMatchObject({ phase: 'empty', lengthMs: 0, rate: 1 });
});

test.each([
  ['starts when it is loaded', () => {}, 1],
  ['gives way to what was started while it loaded', pauseOtherPlayers, 0],
])('a sound that was pressed %s', async (_, meanwhile, plays) => {
  let answer = (_copy: null) => {};
  find.mockImplementation(() => new Promise((found) => (answer = found)));
  await renderHook(() => useSound(remote, { autoPlay: true }));
  meanwhile();
  await act(async () => answer(null));
  expect(sounds[0]!.play).toHaveBeenCalledTimes(plays);
});

test('of two that were pressed the last is heard, though the first comes while it loads', async () => {
  const answers: ((copy: null) => void)[] = [];
  find.mockImplementation(() => new Promise((found) => answers.push(found)));
  for (const address of [remote, `${remote}?2`]) await renderHook(() => useSound(address, { autoPlay: true }));
  for (const answer of answers) await act(async () => answer(null));
  expect(sounds.map(({ play }) => play.mock.calls.length)).toEqual([0, 1]);
});

import { act, renderHook } from '@testing-library/react-native';
import { mediaFile } from '@/platform/mediaFile';
import { startRecording } from '@/platform/recorder';
import { keepAwake } from '@/platform/screen';
import { openScreen } from '../../../../tests/openScreen';
import { advanceTime } from '../../../../tests/time';
import { session } from '../../session/session';
import { checkAudioPermission } from '../askPermission';
import type { VoiceEnd } from './recordVoice';
import { useVoiceRecorder } from './useVoiceRecorder';

jest.mock('@/platform/recorder', () => ({ startRecording: jest.fn() }));
jest.mock('@/platform/screen', () => ({ keepAwake: jest.fn() }));
jest.mock('../askPermission', () => ({ checkAudioPermission: jest.fn() }));
jest.mock('../showPermissionRequired', () => ({ showPermissionRequired: jest.fn() }));

/** What the phone takes for the question, for the start and for the end. */
const STEP_MS = 100;
const step = () => new Promise((done) => setTimeout(done, STEP_MS));

let phone: { isAllowed: boolean; breaks?: 'start' | 'stop'; isRecording: boolean; isAwake: boolean; files: number };

beforeEach(() => {
  jest.useFakeTimers();
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  phone = { isAllowed: true, isRecording: false, isAwake: false, files: 0 };
  jest.mocked(keepAwake).mockImplementation(() => {
    phone.isAwake = true;
    return () => void (phone.isAwake = false);
  });
  jest.mocked(checkAudioPermission).mockImplementation(() => step().then(() => phone.isAllowed));
  jest.mocked(startRecording).mockImplementation(async () => {
    if (phone.isRecording || phone.breaks === 'start') throw new Error('No microphone.');
    phone.isRecording = true;
    phone.files++;
    await step();
    const began = Date.now();
    const end = () => step().then(() => void (phone.isRecording = false));
    return {
      lengthMs: () => Date.now() - began,
      stop: () => end().then(() => (phone.breaks ? Promise.reject(new Error()) : mediaFile('file:///note.m4a'))),
      discard: () => end().then(() => void phone.files--),
    };
  });
});
afterEach(() => jest.useRealTimers());

async function show({ startsAtOnce = true } = {}) {
  const ends: VoiceEnd['how'][] = [];
  const addListener = jest.fn((_event: string, _listener: () => void) => () => {});
  const wrapper = openScreen({ addListener });
  const onEnd = ({ how }: VoiceEnd) => ends.push(how);
  const { result, unmount } = await renderHook(() => useVoiceRecorder({ onEnd, startsAtOnce }), {
    wrapper,
  });
  const events = {
    start: () => act(result.current.start),
    stop: () => act(result.current.stop),
    discard: () => act(result.current.discard),
    blur: () => act(addListener.mock.calls[0]![1]),
    unmount,
    signOut: () => act(() => session.dispatch({ type: 'SIGN_OUT' })),
  };
  return { result, ends, events };
}

type Event = keyof Awaited<ReturnType<typeof show>>['events'];
const [asking, starting, begun, recording] = [50, 150, 400, 1000];

test.each<[Event[], number, VoiceEnd['how'][]]>([
  [['stop', 'stop', 'discard', 'start'], recording, ['kept']],
  [['stop', 'unmount'], recording, ['kept']],
  [['discard', 'stop', 'unmount'], recording, ['discarded']],
  [['blur', 'unmount'], recording, ['kept']],
  [['unmount'], recording, ['kept']],
  [['blur'], begun, ['dropped']],
  [['unmount'], asking, ['dropped']],
  [['blur'], starting, ['dropped']],
  [['stop'], starting, ['dropped']],
  [['signOut', 'unmount'], recording, []],
  [['stop', 'signOut'], recording, []],
  [['signOut'], starting, []],
])('%j after %i ms ends as %j', async (names, afterMs, expected) => {
  const { ends, events } = await show();
  await advanceTime(afterMs);
  for (const name of names) await events[name]();
  await advanceTime(1000);
  expect(ends).toEqual(expected);
  expect(phone).toMatchObject({ isRecording: false, isAwake: false, files: expected[0] === 'kept' ? 1 : 0 });
});

test.each([
  [{ isAllowed: false }, 'refused'],
  [{ breaks: 'start' }, 'failed'],
  [{ breaks: 'stop' }, 'lost'],
])('on a phone with %j it ends as %s, and can be started again', async (fault, how) => {
  Object.assign(phone, fault);
  const { ends, events } = await show();
  await advanceTime(1000);
  await events.stop();
  await advanceTime(1000);
  Object.assign(phone, { isAllowed: true, breaks: undefined });
  await events.start();
  await advanceTime(1000);
  await events.stop();
  await advanceTime(1000);
  expect(ends).toEqual([how, 'kept']);
});

test('a double press starts one recording, whose seconds are counted from its real start', async () => {
  const { result, ends, events } = await show({ startsAtOnce: false });
  await events.start();
  await events.start();
  await advanceTime(2100);
  expect(result.current).toMatchObject({ isRecording: true, seconds: 1 });
  expect(phone.isAwake).toBe(true);
  await events.discard();
  await advanceTime(1000);
  expect(result.current).toMatchObject({ isRecording: false, seconds: 0 });
  expect(ends).toEqual(['discarded']);
});

test('the last of several recorders gets the microphone, and the first keeps its note', async () => {
  const first = await show();
  await advanceTime(1000);
  const second = await show();
  const third = await show();
  await advanceTime(1000);
  await third.events.stop();
  await advanceTime(1000);
  expect([first.ends, second.ends, third.ends]).toEqual([['kept'], ['dropped'], ['kept']]);
});

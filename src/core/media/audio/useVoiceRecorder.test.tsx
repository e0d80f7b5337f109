import { act, renderHook } from '@testing-library/react-native';
import { mediaFile } from '@/platform/mediaFile';
import { startRecording } from '@/platform/recorder';
import { keepAwake } from '@/platform/screen';
import { openScreen } from '../../../../tests/openScreen';
import { advanceTime } from '../../../../tests/time';
import { session } from '../../session/session';
import { checkAudioPermission } from '../askPermission';
import type { VoiceOutcome } from './recordVoice';
import { useVoiceRecorder } from './useVoiceRecorder';

jest.mock('@/platform/recorder', () => ({ startRecording: jest.fn() }));
jest.mock('@/platform/screen', () => ({ keepAwake: jest.fn() }));
jest.mock('../askPermission', () => ({ checkAudioPermission: jest.fn() }));
jest.mock('../showPermissionRequired', () => ({ showPermissionRequired: jest.fn() }));

/** The time that the phone needs for the permission, for the start and for the end of a recording. */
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
  const outcomes: VoiceOutcome['status'][] = [];
  const addListener = jest.fn((_event: string, _listener: () => void) => () => {});
  const wrapper = openScreen({ addListener });
  const onEnd = ({ status }: VoiceOutcome) => outcomes.push(status);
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
  return { result, outcomes, events };
}

type Event = keyof Awaited<ReturnType<typeof show>>['events'];
/** The times, in ms, at which the phone asks for the permission, starts to record, has just begun, and is recording. */
const [asking, starting, begun, recording] = [50, 150, 400, 1000];

test.each<[Event[], number, VoiceOutcome['status'][]]>([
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
  [['stop', 'signOut'], recording, []], // the sign-out comes before the recorder has saved the file
  [['signOut'], starting, []],
])('%j after %i ms: the outcome is %j', async (names, afterMs, expected) => {
  const { outcomes, events } = await show();
  await advanceTime(afterMs);
  for (const name of names) await events[name]();
  await advanceTime(1000);
  expect(outcomes).toEqual(expected);
  expect(phone).toMatchObject({ isRecording: false, isAwake: false, files: expected[0] === 'kept' ? 1 : 0 });
});

test.each([
  [{ isAllowed: false }, 'refused'],
  [{ breaks: 'start' }, 'failed'],
  [{ breaks: 'stop' }, 'lost'],
])('on a phone with %j the outcome is %s, and the next recording works', async (fault, status) => {
  Object.assign(phone, fault);
  const { outcomes, events } = await show();
  await advanceTime(1000);
  await events.stop();
  await advanceTime(1000);
  Object.assign(phone, { isAllowed: true, breaks: undefined });
  await events.start();
  await advanceTime(1000);
  await events.stop();
  await advanceTime(1000);
  expect(outcomes).toEqual([status, 'kept']);
});

test('a double tap starts one recording, and its seconds are counted from the moment when the phone records', async () => {
  const { result, outcomes, events } = await show({ startsAtOnce: false });
  await events.start();
  await events.start();
  await advanceTime(2100);
  expect(result.current).toMatchObject({ isRecording: true, seconds: 1 });
  expect(phone.isAwake).toBe(true);
  await events.discard();
  await advanceTime(1000);
  expect(result.current).toMatchObject({ isRecording: false, seconds: 0 });
  expect(outcomes).toEqual(['discarded']);
});

test('of three recorders started one after the other, the first keeps its recording, the second is dropped, the third records', async () => {
  const first = await show();
  await advanceTime(1000);
  const second = await show();
  const third = await show();
  await advanceTime(1000);
  await third.events.stop();
  await advanceTime(1000);
  expect({ first: first.outcomes, second: second.outcomes, third: third.outcomes }).toEqual({
    first: ['kept'],
    second: ['dropped'],
    third: ['kept'],
  });
});

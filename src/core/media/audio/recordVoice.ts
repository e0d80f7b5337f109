import type { MediaFile } from '@/platform/mediaFile';
import { type Recording, startRecording } from '@/platform/recorder';
import { keepAwake } from '@/platform/screen';
import { session } from '../../session/session';
import { checkAudioPermission } from '../askPermission';

export type VoiceEnd =
  /** The note has its `seconds`. */
  | { how: 'kept'; note: MediaFile }
  /** The user threw away what was recorded. */
  | { how: 'discarded' }
  /** The microphone may not be used, and the user has been led to the phone's settings. */
  | { how: 'refused' }
  /** The recorder could not start. */
  | { how: 'failed' }
  /** The user wanted to keep the note, but its file could not be written. */
  | { how: 'lost' }
  /** There is no note: it was left or ended before or just as it began. */
  | { how: 'dropped' };

type Wish = 'kept' | 'discarded' | 'dropped';

/** One recording, from the question for the microphone to its file. The first of its three endings counts. */
export type Take = {
  stop(): void;
  discard(): void;
  /** Stops and keeps the recording. */
  leave(): void;
  /** Resolves when the microphone is free again. Never rejects. */
  ended: Promise<VoiceEnd>;
};

/** What was left sooner was begun by mistake. Android could write no file of it. */
const SHORTEST_LEFT_MS = 500;

let latest: Take | undefined;

/** There is one microphone: a take that still runs is left for the new one. The session's end drops it. */
export function recordVoice(onBegun: (recording: Pick<Recording, 'lengthMs'>) => void): Take {
  const former = latest;
  const signal = session.signal();
  let isCalledOff = false;
  let lengthMs = () => 0;
  let end: (wish: Wish) => void;
  const wished = new Promise<Wish>((resolve) => {
    end = (wish) => {
      isCalledOff = true;
      resolve(wish);
    };
  });
  const drop = () => end('dropped');

  async function record(): Promise<VoiceEnd> {
    former?.leave();
    await former?.ended;
    // The permission dialog may never be answered.
    const isAllowed = isCalledOff || (await Promise.race([checkAudioPermission(), wished]));
    if (isCalledOff) return { how: 'dropped' };
    if (!isAllowed) return { how: 'refused' };

    const recording = await startRecording(() => end('kept')).catch(() => null);
    if (!recording) return { how: isCalledOff ? 'dropped' : 'failed' };
    if (isCalledOff) return finish(recording, 'dropped');
    lengthMs = () => recording.lengthMs();
    onBegun(recording);
    const letSleep = keepAwake(); // the recording pauses if the phone locks
    return finish(recording, await wished.finally(letSleep));
  }

  async function finish(recording: Recording, wish: Wish): Promise<VoiceEnd> {
    const note = wish === 'kept' ? await recording.stop().catch(() => null) : null;
    if (note && !signal.aborted) return { how: 'kept', note };
    await recording.discard().catch(() => {});
    return { how: wish === 'kept' ? 'lost' : wish };
  }

  signal.addEventListener('abort', drop);
  latest = {
    stop: () => end('kept'),
    discard: () => end('discarded'),
    leave: () => end(lengthMs() < SHORTEST_LEFT_MS ? 'dropped' : 'kept'),
    ended: record().finally(() => signal.removeEventListener('abort', drop)),
  };
  return latest;
}

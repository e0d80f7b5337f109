import { logBug } from '@/async/logBug';
import type { MediaFile } from '@/platform/mediaFile';
import { type Recording, startRecording } from '@/platform/recorder';
import { keepAwake } from '@/platform/screen';
import { session } from '../../session/session';
import { checkAudioPermission } from '../askPermission';

export type VoiceOutcome =
  /** The recording is saved. `note` has its duration in `seconds`. */
  | { status: 'kept'; note: MediaFile }
  /** The user has deleted the recording. */
  | { status: 'discarded' }
  /** The permission is missing. */
  | { status: 'refused' }
  /** The recorder could not start. */
  | { status: 'failed' }
  /** The user wanted to keep the recording, but its file could not be written. */
  | { status: 'lost' }
  /** Nothing was recorded: the recording was ended before it began, or a moment later. */
  | { status: 'dropped' };

/** The outcome that is asked for when a recording is ended. */
type RequestedOutcome = 'kept' | 'discarded' | 'dropped';

/** A voice recording, from the permission request to the file. Only the first `stop`, `discard` or `leave` counts. */
export type VoiceRecording = {
  stop(): void;
  discard(): void;
  /** Call it when the recorder closes: keeps the recording, unless it has only just begun. */
  leave(): void;
  /** Resolves when the microphone is free again. Never rejects. */
  ended: Promise<VoiceOutcome>;
};

/** Shorter recordings are dropped if the recorder closes: they were started by mistake, and Android can't save them. */
const MIN_KEPT_MS = 500;

let latest: VoiceRecording | undefined;

/**
 * Starts a voice recording. There is only one microphone: a recording that is still running ends first, and is kept.
 * The end of the session drops the recording.
 */
export function recordVoice(onBegun: (recording: Pick<Recording, 'lengthMs'>) => void): VoiceRecording {
  const previous = latest;
  const signal = session.signal();
  let isEnding = false;
  let lengthMs = () => 0;
  let end: (outcome: RequestedOutcome) => void;
  const endRequest = new Promise<RequestedOutcome>((resolve) => {
    end = (outcome) => {
      isEnding = true;
      resolve(outcome);
    };
  });
  const drop = () => end('dropped');

  async function record(): Promise<VoiceOutcome> {
    previous?.leave();
    await previous?.ended;
    // The permission dialog may never be answered.
    const isAllowed = isEnding || (await Promise.race([checkAudioPermission(), endRequest]));
    if (isEnding) return { status: 'dropped' };
    if (!isAllowed) return { status: 'refused' };

    const recording = await startRecording(() => end('kept')).catch(() => null);
    if (!recording) return { status: isEnding ? 'dropped' : 'failed' };
    if (isEnding) return finish(recording, 'dropped');
    lengthMs = () => recording.lengthMs();
    onBegun(recording);
    const allowSleep = keepAwake(); // the recording pauses if the phone locks
    return finish(recording, await endRequest.finally(allowSleep));
  }

  async function finish(recording: Recording, requested: RequestedOutcome): Promise<VoiceOutcome> {
    const note = requested === 'kept' ? await recording.stop().catch(() => null) : null;
    if (note && !signal.aborted) return { status: 'kept', note };
    await recording.discard().catch(logBug);
    return { status: requested === 'kept' ? 'lost' : requested };
  }

  signal.addEventListener('abort', drop);
  latest = {
    stop: () => end('kept'),
    discard: () => end('discarded'),
    leave: () => end(lengthMs() < MIN_KEPT_MS ? 'dropped' : 'kept'),
    ended: record().finally(() => signal.removeEventListener('abort', drop)),
  };
  return latest;
}

import { useEffect, useRef, useState } from 'react';
import type { Recording } from '@/platform/recorder';
import { useOnScreenLeft } from '../../navigation/useOnScreenLeft';
import { session } from '../../session/session';
import { useLatest } from '../../ui/useLatest';
import { showPermissionRequired } from '../showPermissionRequired';
import { recordVoice, type VoiceOutcome, type VoiceRecording } from './recordVoice';

type Options = {
  /** Called once per recording, also after an unmount, but not after the end of the session. */
  onEnd: (outcome: VoiceOutcome) => void;
  /** Starts recording on mount. */
  startsAtOnce?: boolean;
  roundSeconds?: (seconds: number) => number;
};

const UPDATE_INTERVAL_MS = 200;

/**
 * The state and actions of a voice recorder, without its UI. All actions may be called at any time: `start` does
 * nothing while a recording is running, and `stop` and `discard` cancel a recording that hasn't begun yet. The
 * recording ends and is kept when the component unmounts, the user leaves the screen, or another recorder starts.
 */
export function useVoiceRecorder({ onEnd, startsAtOnce = false, roundSeconds = Math.floor }: Options) {
  const recording = useRef<VoiceRecording>(null);
  const latestOnEnd = useLatest(onEnd);
  const [isRecording, setRecording] = useState(false);
  const [seconds, setSeconds] = useState(0);

  async function record() {
    if (recording.current) return;
    const signal = session.signal();
    let timer: ReturnType<typeof setInterval> | undefined;
    const onBegun = ({ lengthMs }: Pick<Recording, 'lengthMs'>) => {
      setRecording(true);
      timer = setInterval(() => setSeconds(roundSeconds(lengthMs() / 1000)), UPDATE_INTERVAL_MS);
    };
    recording.current = recordVoice(onBegun);
    const outcome = await recording.current.ended;
    recording.current = null;
    clearInterval(timer);
    setRecording(false);
    setSeconds(0);
    if (signal.aborted) return;
    if (outcome.status === 'refused') showPermissionRequired('recording');
    latestOnEnd.current(outcome);
  }

  const recordOnMount = useRef(startsAtOnce ? record : null);
  useEffect(() => {
    void recordOnMount.current?.();
    return () => recording.current?.leave();
  }, []);
  useOnScreenLeft(() => recording.current?.leave());

  return {
    isRecording,
    /** Whole seconds recorded so far. */
    seconds,
    start: () => void record(),
    stop: () => recording.current?.stop(),
    discard: () => recording.current?.discard(),
  };
}

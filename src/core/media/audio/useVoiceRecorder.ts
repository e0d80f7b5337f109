import { useEffect, useRef, useState } from 'react';
import type { Recording } from '@/platform/recorder';
import { useOnScreenLeft } from '../../navigation/useOnScreenLeft';
import { session } from '../../session/session';
import { useLatest } from '../../ui/useLatest';
import { showPermissionRequired } from '../showPermissionRequired';
import { recordVoice, type Take, type VoiceEnd } from './recordVoice';

type Options = {
  /** Called once per recording, also after an unmount, but not after the end of the session. */
  onEnd: (end: VoiceEnd) => void;
  /** Starts recording on mount. */
  startsAtOnce?: boolean;
  /** Rounds the seconds. Default: down. */
  round?: (seconds: number) => number;
};

const READ_EVERY_MS = 200;

/**
 * A voice recorder without its look. Any press is safe at any moment: `start` does nothing until the last recording
 * has ended; `stop` and `discard` call off one that has not begun yet. When the recorder goes, its screen is left or
 * another recorder starts, the note is kept.
 */
export function useVoiceRecorder({ onEnd, startsAtOnce = false, round }: Options) {
  const take = useRef<Take>(null);
  const tell = useLatest(onEnd);
  const [isRecording, setRecording] = useState(false);
  const [seconds, setSeconds] = useState(0);

  async function record() {
    if (take.current) return;
    const signal = session.signal();
    let reading: ReturnType<typeof setInterval> | undefined;
    const onBegun = ({ lengthMs }: Pick<Recording, 'lengthMs'>) => {
      setRecording(true);
      reading = setInterval(() => setSeconds((round ?? Math.floor)(lengthMs() / 1000)), READ_EVERY_MS);
    };
    take.current = recordVoice(onBegun);
    const end = await take.current.ended;
    take.current = null;
    clearInterval(reading);
    setRecording(false);
    setSeconds(0);
    if (signal.aborted) return;
    if (end.how === 'refused') showPermissionRequired('recording');
    tell.current(end);
  }

  const atFirst = useRef(startsAtOnce ? record : null);
  useEffect(() => {
    void atFirst.current?.();
    return () => take.current?.leave();
  }, []);
  useOnScreenLeft(() => take.current?.leave());

  return {
    isRecording,
    /** Whole seconds recorded so far. */
    seconds,
    start: () => void record(),
    stop: () => take.current?.stop(),
    discard: () => take.current?.discard(),
  };
}

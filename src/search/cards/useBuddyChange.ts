import { useRef, useState } from 'react';
import { approveBuddyQuietly, changeBuddy } from '@/audience/relations';
import { type BuddyState, buddyState, type Related } from '@/audience/relationState';
import { DOUBLE_TAP_MS } from '@/core/theme/motion';
import { tellFailure } from '@/core/ui/showFailure';

/** One change at a time. While it is on its way to `goal`, the state stays what it was at the press. */
export function useBuddyChange(person: Related) {
  const [running, setRunning] = useState<{ state: BuddyState; goal: BuddyState }>();
  const isBusy = useRef(false);
  const state = running?.state ?? buddyState(person);

  async function change(goal: BuddyState) {
    if (isBusy.current) return;
    isBusy.current = true;
    setRunning({ state, goal });
    await Promise.all([
      changeBuddy(person, goal, tellFailure, { accept: approveBuddyQuietly }),
      new Promise<void>((resolve) => setTimeout(resolve, DOUBLE_TAP_MS)),
    ]);
    isBusy.current = false;
    setRunning(undefined);
  }

  return { state, goal: running?.goal, change: (goal: BuddyState) => void change(goal) };
}

import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';
import { logBug } from '@/async/logBug';

/** The duration of fades, in milliseconds. */
export const FADE_MS = 130;

/** The duration of slides and size changes, in milliseconds. Use an ease-out curve. */
export const SLIDE_MS = 250;

let isReduced = false;
const listeners = new Set<() => void>();

function setReduced(isEnabled: boolean) {
  isReduced = isEnabled;
  listeners.forEach((listener) => listener());
}

void AccessibilityInfo.isReduceMotionEnabled().then(setReduced, logBug);
AccessibilityInfo.addEventListener('reduceMotionChanged', setReduced);

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const prefersReducedMotion = () => isReduced;

/** The system setting. If true, slides become fades, bars jump to their value and animated pictures don't move. */
export const usePrefersReducedMotion = () => useSyncExternalStore(subscribe, prefersReducedMotion);

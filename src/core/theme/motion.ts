import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Milliseconds of a fade, and of an arriving picture. */
export const quick = 130;

/** Milliseconds of what slides or grows; it eases out. */
export const calm = 250;

let isLess = false;
const listeners = new Set<() => void>();

function hear(answer: boolean) {
  isLess = answer;
  listeners.forEach((listener) => listener());
}

void AccessibilityInfo.isReduceMotionEnabled().then(hear, () => {});
AccessibilityInfo.addEventListener('reduceMotionChanged', hear);

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const prefersReducedMotion = () => isLess;

/** The phone asks for less motion: slides become fades, bars jump to their value, moving pictures stand still. */
export const usePrefersReducedMotion = () => useSyncExternalStore(subscribe, prefersReducedMotion);

import { useNavigation } from '@react-navigation/native';
import { use, useEffect, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import type { Story } from '@/core/records/stories';
import { IsCovered } from '@/core/ui/OverlayHost';
import { useLatest } from '@/core/ui/useLatest';
import { microphone } from '@/platform/audioSession';
import { StoryClock } from './StoryClock';

/** The story timer of the calling screen. Listeners pause it, since a hidden screen is frozen and runs no effects. */
export function useStoryClock(stories: readonly Story[], onOutOfRange: (by: 1 | -1) => void): StoryClock {
  const [clock] = useState(() => new StoryClock(stories));
  const navigation = useNavigation();
  const onOutOfRangeRef = useLatest(onOutOfRange);

  useEffect(() => {
    const enter = () => clock.start((by) => onOutOfRangeRef.current(by));
    const leave = () => clock.setPaused('left', true);
    const followMicrophone = () => clock.setPaused('recording', microphone.isOpen());
    const app = AppState.addEventListener('change', (state) => clock.setPaused('background', state !== 'active'));
    const unsubscribes = [
      navigation.addListener('focus', enter),
      navigation.addListener('blur', leave),
      microphone.onChange(followMicrophone),
      () => app.remove(),
      leave,
    ];
    followMicrophone();
    // The user may have left the app while the story was loading. An unknown state (at the start) doesn't pause.
    clock.setPaused('background', AppState.currentState === 'background');
    if (navigation.isFocused()) enter();
    return () => unsubscribes.forEach((unsubscribe) => unsubscribe());
  }, [clock, navigation, onOutOfRangeRef]);

  const isCovered = use(IsCovered);
  useEffect(() => clock.setPaused('covered', isCovered), [clock, isCovered]);

  return clock;
}

export const useClockState = (clock: StoryClock) => useSyncExternalStore(clock.onChange, clock.state);

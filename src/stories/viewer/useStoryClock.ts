import { useNavigation } from '@react-navigation/native';
import { use, useEffect, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import type { Story } from '@/core/records/stories';
import { IsCovered } from '@/core/ui/OverlayHost';
import { useLatest } from '@/core/ui/useLatest';
import { microphone } from '@/platform/microphone';
import { StoryClock } from './StoryClock';

/** The clock of the calling screen. It rests while anything is in front, by listeners: a hidden screen is frozen. */
export function useStoryClock(stories: readonly Story[], onPast: (by: 1 | -1) => void): StoryClock {
  const [clock] = useState(() => new StoryClock(stories));
  const navigation = useNavigation();
  const past = useLatest(onPast);

  useEffect(() => {
    const enter = () => clock.start((by) => past.current(by));
    const leave = () => clock.setPaused('left', true);
    const hearMicrophone = () => clock.setPaused('recording', microphone.isOpen());
    const app = AppState.addEventListener('change', (state) => clock.setPaused('background', state !== 'active'));
    const ends = [
      navigation.addListener('focus', enter),
      navigation.addListener('blur', leave),
      microphone.onChange(hearMicrophone),
      () => app.remove(),
      leave,
    ];
    hearMicrophone();
    clock.setPaused('background', AppState.currentState === 'background'); // left while the story was loaded
    if (navigation.isFocused()) enter();
    return () => ends.forEach((end) => end());
  }, [clock, navigation, past]);

  const isCovered = use(IsCovered);
  useEffect(() => clock.setPaused('covered', isCovered), [clock, isCovered]);

  return clock;
}

export const useClockState = (clock: StoryClock) => useSyncExternalStore(clock.onChange, clock.state);

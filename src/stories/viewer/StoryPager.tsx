import { useLayoutEffect, useRef } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import type { Story } from '@/core/records/stories';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { StoryClock } from './StoryClock';
import { StoryCard } from './StoryCard';
import { useClockState } from './useStoryClock';

type Props = {
  stories: readonly Story[];
  clock: StoryClock;
  /** Nothing can be turned. */
  isLocked: boolean;
  /** No swipe turns it. */
  isStill: boolean;
  /** A finger on the story, which turns it unless this answers true. */
  onTouch: () => boolean;
};

/** The stories side by side. A tap on a half turns one, a held finger stops the time, a swipe turns them too. */
export function StoryPager({ stories, clock, isLocked, isStill, onTouch }: Props) {
  const { width } = useWindowDimensions();
  const { index } = useClockState(clock);
  const pager = useRef<ScrollView>(null);

  useLayoutEffect(() => pager.current?.scrollTo({ x: index * width, animated: false }), [index, width]);

  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const place = nativeEvent.contentOffset.x / width;
    const page = Math.round(place);
    if (Math.abs(place - page) < 0.005 && page in stories) clock.turnTo(page); // between two it is under way
  };

  return (
    <ScrollView
      ref={pager}
      horizontal
      pagingEnabled
      bounces={false}
      overScrollMode="never"
      scrollEnabled={!isLocked && !isStill}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      onScroll={follow}
      onScrollBeginDrag={() => clock.rest('dragged', true)}
      onScrollEndDrag={() => clock.rest('dragged', false)}
      onMomentumScrollEnd={follow}
      style={StyleSheet.absoluteFill}
    >
      {stories.map((story, page) => (
        <View key={story.story_id} aria-hidden={page !== index} style={[styles.page, { width }]}>
          {/* The neighbours load their pictures ahead. */}
          {Math.abs(page - index) <= 1 && <StoryCard story={story} clock={clock} isInView={page === index} />}
        </View>
      ))}
      <Halves clock={clock} isLocked={isLocked} onTouch={onTouch} left={index * width} width={width} />
    </ScrollView>
  );
}

type HalvesProps = Omit<Props, 'stories' | 'isStill'> & { left: number; width: number };

/** They move along, so that a screen reader's place on them is not lost at each turn. */
function Halves({ clock, isLocked, onTouch, left, width }: HalvesProps) {
  const inLanguage = useInLanguage();
  const { isPlaying } = useClockState(clock);
  const hold = (isHeld: boolean) => () => clock.rest('held', isHeld);
  const half = (by: 1 | -1, label: string) => (
    <Touch
      aria-label={label}
      disabled={isLocked}
      onPress={() => void (onTouch() || clock.move(by))}
      onLongPress={() => {
        onTouch();
        clock.rest('held', true);
      }}
      onPressOut={hold(false)}
      accessibilityActions={[{ name: 'longpress', label: isPlaying ? 'Pause' : inLanguage('Reprendre', 'Go on') }]}
      onAccessibilityAction={hold(isPlaying)}
      style={styles.half}
    />
  );
  return (
    <View style={[styles.halves, { left, width }]}>
      {half(-1, inLanguage('Statut précédent', 'Previous story'))}
      {half(1, inLanguage('Statut suivant', 'Next story'))}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { overflow: 'hidden' },
  halves: { position: 'absolute', top: 0, bottom: 0, flexDirection: 'row' },
  half: { flex: 1 },
});

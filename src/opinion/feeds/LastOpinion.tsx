import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { createStore, type StoreApi } from 'zustand/vanilla';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { storage } from '@/core/storage/storage';
import { color } from '@/core/theme/color';
import { prefersReducedMotion, SLIDE_MS } from '@/core/theme/motion';
import { radius, space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { FeedName } from './feeds';
import { useLastOpinionContext } from './lastOpinions';
import { addOpinions, addOpinionsAgora } from './mergeOpinions';

type Props = {
  sourceFrom: FeedName | 'Agora';
  /** The agora that the screen shows. */
  ago_id?: number;
  /** The list's scroll offset. At the top, the pill pushes the list down. */
  offset?: StoreApi<number>;
  /** Scrolls the list to the top. */
  onPress: () => void;
};

const neverAtTop = createStore(() => 1);

/**
 * A pill with the number of new opinions. A tap adds them to the list. On an agora, the pill always covers the list.
 */
export function LastOpinion({ sourceFrom, ago_id = 0, offset = neverAtTop, onPress }: Props) {
  const { navigate } = useAppNavigation();
  // "ForYou" and "Viral" have no poll of their own. There the pill counts the opinions of "Recent", and opens it.
  const pollName = sourceFrom === 'Home' || sourceFrom === 'Agora' ? sourceFrom : 'Recent';
  const result = useLastOpinionContext(pollName);
  if (result.last_opinions <= 0 || (pollName === 'Agora' && Number(result.ago_id) !== ago_id)) return null;

  function handleRefresh() {
    onPress();
    if (pollName === 'Agora') addOpinionsAgora(ago_id, result);
    else addOpinions(pollName, result);
    if (pollName === 'Recent') {
      // The other public feeds reload too.
      storage.refreshForYouState.set(true);
      storage.refreshViralState.set(true);
      navigate('OpinionRecent', { reload: false });
    }
  }

  return (
    <AboveList offset={offset}>
      <NewOpinionsPill count={result.last_opinions} pictures={result.users} onPress={handleRefresh} />
    </AboveList>
  );
}

/** Covers the list while the user reads. At the top of the list, it pushes the rows down with an animation. */
function AboveList({ offset, children }: { offset: StoreApi<number>; children: ReactNode }) {
  const isAtTop = useStore(offset, (y) => y <= 0);
  const [margin] = useState(() => new Animated.Value(-MIN_TOUCH_SIZE));
  useEffect(() => {
    if (isAtTop)
      Animated.timing(margin, {
        toValue: 0,
        duration: prefersReducedMotion() ? 0 : SLIDE_MS,
        useNativeDriver: false,
      }).start();
  }, [isAtTop, margin]);
  return <Animated.View style={[styles.above, { marginBottom: margin }]}>{children}</Animated.View>;
}

type PillProps = { count: number; pictures: string[]; onPress: () => void };

export function NewOpinionsPill({ count, pictures, onPress }: PillProps) {
  const inLanguage = useInLanguage();
  const word = count === 1 ? 'opinion' : 'opinions';
  return (
    <Touch
      pressEffect="dim"
      aria-label={`+${count} ${word}, ${inLanguage('afficher', 'show')}`}
      onPress={onPress}
      style={styles.target}
    >
      <View style={styles.pill}>
        <Text weight="700" color={color.white} style={styles.label}>{`+${count}`}</Text>
        {pictures.length > 0 && (
          <View style={styles.pictures}>
            {pictures.slice(0, MAX_PICTURES).map((uri, index) => (
              <Picture key={index} uri={uri} label="" ratio="fromStyle" style={styles.picture} />
            ))}
          </View>
        )}
        <Text weight="700" color={color.white} style={styles.label}>
          {word}
        </Text>
      </View>
    </Touch>
  );
}

/** After a day there may be hundreds of pictures. Only those that fit on a phone are loaded. */
const MAX_PICTURES = 12;
const PICTURE_SIZE = 25;
const OVERLAP = 3;

const styles = StyleSheet.create({
  above: { zIndex: 1, pointerEvents: 'box-none' },
  target: { alignSelf: 'center', justifyContent: 'center', maxWidth: '90%' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
  label: { flexShrink: 0 },
  // Pictures that don't fit wrap to a hidden row.
  pictures: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    flexShrink: 1,
    height: PICTURE_SIZE,
    paddingLeft: OVERLAP,
    overflow: 'hidden',
  },
  picture: {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    marginLeft: -OVERLAP,
    borderRadius: radius.round,
    borderWidth: 1,
    borderColor: color.white,
    backgroundColor: color.white,
  },
});

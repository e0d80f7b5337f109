import { LinearGradient } from 'expo-linear-gradient';
import { Animated, StyleSheet, View } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { usePrefersReducedMotion } from '@/core/theme/motion';
import { useTheme } from '@/core/theme/theme';
import { cover_holder } from '@/core/ui/assets';
import { Picture } from '@/core/ui/Picture';
import type { PersonToKnow } from '../queries';
import { BACKDROP_HEIGHT, ITEM_WIDTH } from './geometry';

/** Covers are large images, so only this many are rendered on each side of the current one. */
const NEIGHBOURS = 2;

type Props = {
  /** The people of the carousel. They are not buddies yet. */
  buddies: PersonToKnow[];
  scrollX: Animated.Value;
  currentIndex: number;
};

/** The cover pictures behind the carousel. Each one covers the previous ones. */
export function Backdrop({ buddies, scrollX, currentIndex }: Props) {
  const ground = useTheme().colors.backgroundColor;
  return (
    <View aria-hidden style={styles.backdrop}>
      {buddies.map(
        ({ buddy }, index) =>
          Math.abs(index - currentIndex) <= NEIGHBOURS && (
            <Cover key={buddy.user_id} uri={buddy.profile?.prof_cover} index={index} scrollX={scrollX} />
          ),
      )}
      <LinearGradient colors={[`${ground}00`, ground]} style={StyleSheet.absoluteFill} />
    </View>
  );
}

/** A cover, revealed from the left. The frame moves in while the picture moves back, so the picture seems fixed. */
function Cover({ uri, index, scrollX }: { uri?: string | null; index: number; scrollX: Animated.Value }) {
  const isFading = usePrefersReducedMotion();
  const { width } = useSafeAreaFrame();
  const arriving = (from: number, to: number) =>
    scrollX.interpolate({
      inputRange: [(index - 1) * ITEM_WIDTH, index * ITEM_WIDTH],
      outputRange: [from, to],
      extrapolate: 'clamp',
    });
  const sliding = (from: number) => ({ transform: [{ translateX: arriving(from, 0) }] });
  return (
    <Animated.View style={[styles.backdrop, isFading ? { opacity: arriving(0, 1) } : sliding(-width)]}>
      <Animated.View style={!isFading && sliding(width)}>
        <Picture uri={uri} placeholder={cover_holder} label="" ratio="fromStyle" style={styles.picture} />
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  backdrop: { position: 'absolute', width: '100%', height: BACKDROP_HEIGHT, overflow: 'hidden' },
  picture: { height: BACKDROP_HEIGHT },
});

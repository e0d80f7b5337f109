import { type ReactNode, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { device } from '@/platform/device';
import type { ReactionType } from '../records/opinions';
import { prefersReducedMotion } from '../theme/motion';
import { space } from '../theme/size';
import { Touch } from '../ui/Touch';
import { Reactions } from './Reactions';
import { ownReaction, type Reactable, reactionNames } from './reactionTypes';

type Props = {
  record: Reactable;
  /** A tap: likes, or takes the viewer's reaction back. */
  onPress: () => void;
  /** From the bar; it may be the type that the viewer has given already. */
  onPick: (type: ReactionType) => void;
  /** Where its look has one: the label begins with it. */
  word?: string;
  /** Its look, in a row: a thumb and a count, a word. */
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** What is pressed to react to an opinion or a comment. A long press opens the bar, which stays when the finger lifts. */
export function ReactionTouch({ record, onPress, onPick, word, children, style }: Props) {
  const inLanguage = useInLanguage();
  const anchor = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  const { scale, pulse } = usePulse();
  const own = ownReaction(record);
  const name = inLanguage(...reactionNames[own ?? 'LIKE']);
  const which = word ? `, ${name}` : '';
  const state = own ? inLanguage(', votre réaction', ', your reaction') + which : '';

  return (
    <>
      <Touch
        ref={anchor}
        testID="reaction"
        aria-label={`${word ?? name}, ${Math.max(0, record.soutiens_count || 0)}${state}`}
        accessibilityActions={[{ name: 'longpress', label: inLanguage('Choisir une réaction', 'Choose a reaction') }]}
        onAccessibilityAction={() => setOpen(true)}
        onLongPress={() => setOpen(true)}
        // Or a browser makes a click of the lifted finger, beside the bar that has just opened.
        onTouchEnd={(event) => isOpen && event.preventDefault()}
        onPress={() => {
          pulse();
          onPress();
        }}
        style={[styles.target, style]}
      >
        <Animated.View style={[styles.look, { transform: [{ scale }] }]}>{children}</Animated.View>
      </Touch>
      {isOpen && (
        <Reactions
          record={record}
          anchor={anchor}
          onClose={() => setOpen(false)}
          onPick={(type) => {
            setOpen(false);
            pulse();
            onPick(type);
          }}
        />
      )}
    </>
  );
}

/** At the end of an animation its view is drawn once more, unless it runs as part of a loop. The types don't tell. */
type Quiet = { start: (onEnd?: () => void, isLooping?: boolean) => void };

function usePulse() {
  const [scale] = useState(() => new Animated.Value(1));
  const to = (toValue: number) =>
    Animated.timing(scale, { toValue, duration: 100, useNativeDriver: device.os !== 'web' });
  const pulse = () => {
    if (!prefersReducedMotion()) (Animated.sequence([to(1.2), to(1)]) as Quiet).start(undefined, true);
  };
  return { scale, pulse };
}

const styles = StyleSheet.create({
  target: { justifyContent: 'center' },
  look: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
});

import { useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { color } from '../theme/color';
import {
  type BackgroundColor,
  backgroundNames,
  NO_BACKGROUND,
  opinionBackgroundColors,
  storyBackgroundColors,
} from '../theme/opinionBackgroundColors';
import { Touch } from './Touch';

type Props = {
  value: string;
  onChange: (background: BackgroundColor) => void;
  /** Omits white and frames the selected colour. */
  isForStory?: boolean;
  style?: StyleProp<ViewStyle>;
};

const SQUARE = 40;
const GAP = 5;

/** The gap between the squares. If not all fit, the last visible one is cut in half, to show that the row scrolls. */
function gapIn(width: number, count: number) {
  const wholeSquares = Math.floor(width / (SQUARE + GAP) - 0.5);
  const visibleSquares = wholeSquares + 0.5;
  return wholeSquares > 0 && wholeSquares < count ? width / visibleSquares - SQUARE : GAP;
}

/** Selects the background colour of a text. A tap doesn't close the keyboard. */
export function BackgroundColorRow({ value, onChange, isForStory = false, style }: Props) {
  const inLanguage = useInLanguage();
  const [width, setWidth] = useState(0);
  const backgrounds = isForStory ? storyBackgroundColors : opinionBackgroundColors;
  const target = { width: SQUARE + gapIn(width, backgrounds.length) };
  const frameOf = (background: BackgroundColor) => {
    if (isForStory && background === value) return color.secondaryTextColor;
    return background === NO_BACKGROUND ? color.grayArgent : color.white;
  };

  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={inLanguage('Couleur de fond', 'Background colour')}
      keyboardShouldPersistTaps="always"
      showsHorizontalScrollIndicator={false}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.row, style]}
    >
      {backgrounds.map((background) => {
        const [french, english] = backgroundNames[background];
        return (
          <Touch
            key={background}
            pressEffect="dim"
            role="radio"
            aria-label={inLanguage(french, english)}
            aria-checked={background === value}
            onPress={() => onChange(background)}
            style={[styles.target, target]}
          >
            <View style={[styles.square, { backgroundColor: background, borderColor: frameOf(background) }]} />
          </Touch>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  target: { alignItems: 'center', justifyContent: 'center' },
  square: { width: SQUARE, height: SQUARE, borderWidth: 1, borderRadius: 3 },
});

import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { radius } from '../theme/size';
import { useTheme } from '../theme/theme';
import { FadeIn } from './FadeIn';
import { Overlay } from './Overlay';
import { TouchArea } from './TouchArea';

const GAP = 4;

type Rect = { x: number; y: number; width: number; height: number };

type Props = {
  /** What it hangs on. */
  anchor: RefObject<View | null>;
  /** As high as the children need to be, if there is room. */
  height: number;
  /** That of the anchor, unless it is given; then it keeps to the anchor's nearer side of the window. */
  width?: number;
  /** Keeps its height when the children grow fewer. */
  isSteady?: boolean;
  /** Stands above the anchor where there is room, clear of the finger that holds it. */
  prefersAbove?: boolean;
  label?: string;
  onClose: () => void;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
};

const measure = (view: View | null, then: (rect: Rect) => void) =>
  view?.measureInWindow((x, y, width, height) => then({ x, y, width, height }));

/** A small card under what was pressed, or above it where there is more room. */
export function Popover(props: Props) {
  const { anchor, height, isSteady = false, label, onClose, children, style } = props;
  const { colors, line } = useTheme();
  const insets = useSafeAreaInsets();
  const area = useRef<View>(null);
  const [box, setBox] = useState<Rect>();
  const [room, setRoom] = useState<Rect>();
  useLayoutEffect(() => measure(anchor.current, setBox), [anchor]);

  const placed = box && room && place(box, room, insets, props);
  return (
    <Overlay label={label} onClose={onClose}>
      <View ref={area} style={styles.area} onLayout={() => measure(area.current, setRoom)}>
        <TouchArea onPress={onClose} onTouchMove={onClose} style={[StyleSheet.absoluteFill, styles.beside]} />
        <FadeIn
          style={[
            styles.card,
            { maxHeight: height, backgroundColor: colors.backgroundColor, borderColor: line },
            style,
            placed,
            isSteady && placed && { height: placed.maxHeight },
          ]}
        >
          {children}
        </FadeIn>
      </View>
    </Overlay>
  );
}

/** Box and room are both measured in the window, so it doesn't matter where that begins. */
function place(box: Rect, room: Rect, insets: { top: number; bottom: number }, wanted: Props) {
  const { height, width = box.width, prefersAbove } = wanted;
  const top = box.y - room.y;
  const left = box.x - room.x;
  const right = room.width - left - box.width;
  const above = top - GAP - insets.top;
  const below = room.height - insets.bottom - (top + box.height + GAP);
  const spare = room.width - width;
  // What is too wide for the anchor's side stands in the middle.
  const from = Math.max(0, Math.min(left, right, spare / 2));
  const across = { width, ...(left > right ? { right: from } : { left: from }) };
  const isBelow = prefersAbove ? above < height && below > above : below >= height || below >= above;
  return isBelow
    ? { ...across, top: top + box.height + GAP, maxHeight: Math.min(height, below) }
    : { ...across, bottom: room.height - top + GAP, maxHeight: Math.min(height, above) };
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  beside: { cursor: 'auto' },
  card: {
    position: 'absolute',
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.card,
    overflow: 'hidden',
    boxShadow: '0 6px 24px #00000038',
  },
});

import BottomSheet, {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  BottomSheetScrollView,
} from '@gorhom/bottom-sheet';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { hp, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Overlay } from './Overlay';
import { Text } from './Text';

type Props = {
  open: boolean;
  /** Dragged down, back button, a tap beside it. */
  onClose: () => void;
  title?: string;
  children?: ReactNode;
  /**
   * Share of the window, 0 to 1: the children fill it and scroll by themselves (`BottomSheetFlatList`). Without it the
   * sheet is as high as its content, which scrolls where it doesn't fit.
   */
  height?: number;
  background?: string;
};

const LONGEST_CLOSING_MS = 500;

/** Rises from the bottom over the dimmed app. Closed, it costs nothing. */
export function Sheet({ open, ...props }: Props) {
  const [isDrawn, setDrawn] = useState(open);
  if (open && !isDrawn) setDrawn(true);
  return isDrawn ? <DrawnSheet open={open} onGone={() => setDrawn(false)} {...props} /> : null;
}

const Backdrop = (props: BottomSheetBackdropProps) => (
  <BottomSheetBackdrop {...props} appearsOnIndex={0} disappearsOnIndex={-1} opacity={0.3} />
);

function DrawnSheet({ open, onClose, onGone, title, children, height, background }: Props & { onGone: () => void }) {
  const { colors, isLightMode } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const window = useWindowDimensions();
  const sheet = useRef<BottomSheet>(null);
  const gone = useEffectEvent(onGone);

  useEffect(() => {
    if (open) return sheet.current?.snapToIndex(0);
    sheet.current?.close();
    // Closed before it stood, it would never tell.
    const closing = setTimeout(() => gone(), LONGEST_CLOSING_MS);
    return () => clearTimeout(closing);
  }, [open]);

  const heading = title !== undefined && (
    <Text role="heading" weight="700" size={16} style={styles.title}>
      {title}
    </Text>
  );

  return (
    <Overlay label={title} onClose={onClose}>
      <BottomSheet
        ref={sheet}
        enablePanDownToClose
        overDragResistanceFactor={0} // a browser would take the room for pulling it higher for content
        enableDynamicSizing={height === undefined}
        maxDynamicContentSize={window.height * 0.9}
        snapPoints={height === undefined ? undefined : [`${height * 100}%`]}
        onClose={() => {
          onGone();
          if (open) onClose();
        }}
        accessible={false}
        backdropComponent={Backdrop}
        backgroundStyle={[styles.ground, { backgroundColor: background ?? colors.backgroundColor }]}
        handleIndicatorStyle={{ backgroundColor: isLightMode ? colors.grayArgent : colors.grayDark, width: wp(40) }}
      >
        {height === undefined ? (
          <BottomSheetScrollView
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ paddingBottom: bottom + hp(16) }}
          >
            {heading}
            {children}
          </BottomSheetScrollView>
        ) : (
          <View style={[styles.full, { paddingBottom: bottom }]}>
            {heading}
            {children}
          </View>
        )}
      </BottomSheet>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  ground: { borderTopLeftRadius: wp(20), borderTopRightRadius: wp(20) },
  title: { textAlign: 'center', paddingHorizontal: wp(20), paddingVertical: hp(8) },
  full: { flex: 1 },
});

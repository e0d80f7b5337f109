import { type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { PixelRatio, StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { color } from '../../theme/color';
import { Picture } from '../../ui/Picture';
import { Spinner } from '../../ui/Spinner';
import { glideTo, type Pages, pictureGestures, toggleZoom } from './pictureGestures';
import { type Size, WHOLE } from './zoom';

export type ViewedPicture = {
  uri: string | null | undefined;
  /** Shown if the picture is missing or can't be loaded. */
  holder?: number;
};

export type PicturePageHandle = { toggleZoom: () => void };

type Props = { ref?: Ref<PicturePageHandle>; picture: ViewedPicture; index: number; isShown: boolean; pages: Pages };

/** Android crashes over pictures of more than about 26 million pixels, and iOS runs out of memory over several. */
const MOST_PIXELS = 24_000_000;

/** One picture of the viewer, with its own zoom. */
export function PicturePage({ ref, picture, index, isShown, pages }: Props) {
  const { width, height } = useWindowDimensions();
  const [pixels, setPixels] = useState<Size>();
  const fit = { page: { width, height }, picture: pixels ?? { width, height } };
  const { position } = pages;
  // No picture gets more pixels than its frame: that is as large as may be, and drawn smaller.
  const sharpness = Math.sqrt(MOST_PIXELS / (width * height)) / PixelRatio.get();
  const scale = useSharedValue(WHOLE.scale);
  const x = useSharedValue(WHOLE.x);
  const y = useSharedValue(WHOLE.y);

  useEffect(() => {
    if (!isShown) glideTo({ scale, x, y }, WHOLE);
  }, [isShown, scale, x, y]);

  useImperativeHandle(ref, () => ({
    toggleZoom: () => toggleZoom({ scale, x, y }, { x: width / 2, y: height / 2 }, fit),
  }));

  const placed = useAnimatedStyle(() => ({ transform: [{ translateX: (index - position.get()) * width }] }));
  const zoomed = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));

  return (
    <GestureDetector gesture={pictureGestures({ scale, x, y }, fit, index, pages)}>
      <Animated.View aria-hidden collapsable={false} style={[styles.page, placed]}>
        <View style={styles.content}>
          {!pixels && <Spinner size="large" color={color.white} style={StyleSheet.absoluteFill} />}
          <Animated.View style={[styles.content, zoomed]}>
            <Picture
              uri={picture.uri}
              placeholder={picture.holder}
              label=""
              ratio={null}
              contentFit="contain"
              enforceEarlyResizing
              onLoad={({ source }) => setPixels({ width: source.width || width, height: source.height || height })}
              style={[
                styles.picture,
                {
                  width: `${sharpness * 100}%`,
                  height: `${sharpness * 100}%`,
                  transform: [{ scale: 1 / sharpness }],
                },
              ]}
            />
          </Animated.View>
        </View>
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  page: { position: 'absolute', inset: 0, overflow: 'hidden' },
  content: { flex: 1, pointerEvents: 'none' }, // or a browser would drag the picture out of the page
  picture: { transformOrigin: 'top left', backgroundColor: 'transparent' },
});

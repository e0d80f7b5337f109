import { type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { PixelRatio, StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { color } from '../../theme/color';
import { Picture } from '../../ui/Picture';
import { Spinner } from '../../ui/Spinner';
import { animateZoom, type Pages, pictureGestures, toggleZoom } from './pictureGestures';
import { type Size, INITIAL_ZOOM } from './zoom';

export type ViewedPicture = {
  uri: string | null | undefined;
  /** Shown if the picture is missing or can't be loaded. */
  placeholder?: number;
};

export type PicturePageHandle = { toggleZoom: () => void };

type Props = { ref?: Ref<PicturePageHandle>; picture: ViewedPicture; index: number; isShown: boolean; pages: Pages };

/** Android apps crash when they display more than about 26 million pixels, and iOS apps run out of memory. */
const MAX_PIXELS = 24_000_000;

/** One picture of the viewer, with its own zoom. */
export function PicturePage({ ref, picture, index, isShown, pages }: Props) {
  const { height } = useWindowDimensions();
  const { width } = useSafeAreaFrame();
  const [pixels, setPixels] = useState<Size>();
  const fit = { page: { width, height }, picture: pixels ?? { width, height } };
  const { position } = pages;
  // Pictures are decoded at the size of their view. So the view is as large as `MAX_PIXELS` allows, and is scaled down:
  // otherwise the picture would be blurred when the user zooms in.
  const sharpness = Math.sqrt(MAX_PIXELS / (width * height)) / PixelRatio.get();
  const scale = useSharedValue(INITIAL_ZOOM.scale);
  const x = useSharedValue(INITIAL_ZOOM.x);
  const y = useSharedValue(INITIAL_ZOOM.y);

  useEffect(() => {
    if (!isShown) animateZoom({ scale, x, y }, INITIAL_ZOOM);
  }, [isShown, scale, x, y]);

  useImperativeHandle(ref, () => ({
    toggleZoom: () => toggleZoom({ scale, x, y }, { x: width / 2, y: height / 2 }, fit),
  }));

  const positioned = useAnimatedStyle(() => ({ transform: [{ translateX: (index - position.get()) * width }] }));
  const zoomed = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));

  // Screen readers skip the page, since the pager has the picture's label.
  return (
    <GestureDetector gesture={pictureGestures({ scale, x, y }, fit, index, pages)}>
      <Animated.View aria-hidden collapsable={false} style={[styles.page, positioned]}>
        <View style={styles.content}>
          {!pixels && <Spinner size="large" color={color.white} style={StyleSheet.absoluteFill} />}
          <Animated.View style={[styles.content, zoomed]}>
            <Picture
              uri={picture.uri}
              placeholder={picture.placeholder}
              label=""
              ratio="fromStyle"
              contentFit="contain"
              enforceEarlyResizing // otherwise iOS decodes the picture in full size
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
  content: { flex: 1, pointerEvents: 'none' }, // otherwise a browser would start to drag the picture as a file
  picture: { transformOrigin: 'top left', backgroundColor: 'transparent' },
});

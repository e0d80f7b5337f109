import type { ComponentType, Ref } from 'react';
import {
  Image,
  type ImageProps,
  Platform,
  type TextProps,
  unstable_NativeText as NativeText,
  unstable_NativeView as NativeView,
  unstable_TextAncestorContext,
  type View,
  type ViewProps,
} from 'react-native';
import NativeImage from 'react-native/Libraries/Image/ImageViewNativeComponent';

// React Native wraps each native view, text and picture in a component that translates labels, states and presses.
// These exports are the native components without the wrapper: faster, for the dozens of plain elements in a card.

declare module 'react-native' {
  const unstable_NativeView: ComponentType<PlainViewProps>;
  const unstable_NativeText: ComponentType<PlainTextProps>;
}

/** Without the `aria-` props and the like, which only React Native's wrapper translates. */
type PlainViewProps = Omit<ViewProps, 'id' | 'tabIndex' | Extract<keyof ViewProps, `aria-${string}`>> & {
  ref?: Ref<View>;
};
type PlainTextProps = Omit<TextProps, 'id' | Extract<keyof TextProps, `aria-${string}`>>;

/** A faster `View`, for layout only. */
export const PlainView = NativeView;

/** A text that isn't nested and can't be pressed. Spread `textDefaults` or `iconDefaults` into its props. */
export const PlainText = NativeText;

/**
 * Tells each `Text` among the children that it is nested: React Native renders nested texts differently. Wrap the
 * children of a `PlainText` in it, unless they are only strings.
 */
export const InsideText = unstable_TextAncestorContext;

export const textDefaults: PlainTextProps = {
  accessible: Platform.OS === 'ios',
  allowFontScaling: true,
  ellipsizeMode: 'tail',
};

const hidden = { accessibilityElementsHidden: true, importantForAccessibility: 'no-hide-descendants' } as const;

export const iconDefaults: PlainTextProps = { ...hidden, allowFontScaling: false };

/** Translates the web-style props to native ones. */
export function toNativeProps({
  id,
  'aria-label': label,
  'aria-hidden': isHidden,
  ...text
}: TextProps): PlainTextProps {
  return { ...text, ...(id && { nativeID: id }), ...(label && { accessibilityLabel: label }), ...(isHidden && hidden) };
}

/** Spread `bundledImage(…)` into its props, and give it an explicit size. */
export const PlainImage = NativeImage;

const propsOfPictures = new Map<number, ImageProps>();

/** The props of a `PlainImage` for a bundled picture. Cached: resolving the source takes longer than rendering. */
export function bundledImage(picture: number): ImageProps {
  const props = propsOfPictures.get(picture) ?? { source: [Image.resolveAssetSource(picture)], resizeMode: 'cover' };
  propsOfPictures.set(picture, props);
  return props;
}

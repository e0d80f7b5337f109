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

// React Native draws each view, text and picture by a component of its own, which sorts out names, states and presses.
// What has none does without it: a card of the feed holds dozens.

declare module 'react-native' {
  const unstable_NativeView: ComponentType<PlainViewProps>;
  const unstable_NativeText: ComponentType<PlainTextProps>;
}

/** Names and states as a phone calls them: React Native would translate the others. */
type PlainViewProps = Omit<ViewProps, 'id' | 'tabIndex' | Extract<keyof ViewProps, `aria-${string}`>> & {
  ref?: Ref<View>;
};
type PlainTextProps = Omit<TextProps, 'id' | Extract<keyof TextProps, `aria-${string}`>>;

/** Lays out, and nothing else. */
export const PlainView = NativeView;

/** Never inside another text, and never pressed. It takes one of the two below. */
export const PlainText = NativeText;

/** Around what a text holds, unless that is words alone. */
export const InsideText = unstable_TextAncestorContext;

export const asWords: PlainTextProps = {
  accessible: Platform.OS === 'ios',
  allowFontScaling: true,
  ellipsizeMode: 'tail',
};

const hidden = { accessibilityElementsHidden: true, importantForAccessibility: 'no-hide-descendants' } as const;

export const asPicture: PlainTextProps = { ...hidden, allowFontScaling: false };

/** Names as a phone calls them. */
export function named({ id, 'aria-label': label, 'aria-hidden': isHidden, ...text }: TextProps): PlainTextProps {
  return { ...text, ...(id && { nativeID: id }), ...(label && { accessibilityLabel: label }), ...(isHidden && hidden) };
}

/** Takes a picture that is `shipped`, and a size: it has none of its own. */
export const PlainImage = NativeImage;

const found = new Map<number, ImageProps>();

/** Finding a picture of the app takes longer than drawing it. */
export function bundledImage(picture: number): ImageProps {
  const known = found.get(picture) ?? { source: [Image.resolveAssetSource(picture)], resizeMode: 'cover' };
  found.set(picture, known);
  return known;
}

import { createContext } from 'react';
import type { TextProps } from 'react-native';

export { Image as PlainImage, Text as PlainText, View as PlainView } from 'react-native';

export const InsideText = createContext(false);
export const toNativeProps = (text: TextProps) => text;
export const textDefaults = {};
export const iconDefaults = { 'aria-hidden': true, selectable: false };
export const bundledImage = (source: number) => ({ source });

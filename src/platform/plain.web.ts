import { createContext } from 'react';
import type { TextProps } from 'react-native';

export { Image as PlainImage, Text as PlainText, View as PlainView } from 'react-native';

export const InsideText = createContext(false);
export const named = (text: TextProps) => text;
export const asWords = {};
export const asPicture = { 'aria-hidden': true, selectable: false };
export const bundledImage = (source: number) => ({ source });

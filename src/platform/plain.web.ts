export { Image as PlainImage, Text as PlainText, View as PlainView } from 'react-native';

export const asWords = {};
export const asPicture = { 'aria-hidden': true, selectable: false };
export const shipped = (source: number) => ({ source });

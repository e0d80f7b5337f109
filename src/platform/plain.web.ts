export { Text as PlainText, View as PlainView } from 'react-native';

export const asWords = {};
export const asPicture = { 'aria-hidden': true, selectable: false };

// The library's index also brings filters, patterns and a reader of SVG files, which weigh 100 kB more. Its sources
// don't pass our type checks: `svg.d.ts` tells the types.
export { default as Circle } from 'react-native-svg/src/elements/Circle';
export { default as Line } from 'react-native-svg/src/elements/Line';
export { default as Path } from 'react-native-svg/src/elements/Path';
export { default as Polygon } from 'react-native-svg/src/elements/Polygon';
export { default as Polyline } from 'react-native-svg/src/elements/Polyline';
export { default as Svg } from 'react-native-svg/src/elements/Svg';

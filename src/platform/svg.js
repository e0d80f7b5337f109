// The library's index also exports filters, patterns and an SVG parser, which would add 100 kB. Its source files don't
// pass our type checks, so the types are in `svg.d.ts`.
export { default as Circle } from 'react-native-svg/src/elements/Circle';
export { default as Line } from 'react-native-svg/src/elements/Line';
export { default as Path } from 'react-native-svg/src/elements/Path';
export { default as Polygon } from 'react-native-svg/src/elements/Polygon';
export { default as Polyline } from 'react-native-svg/src/elements/Polyline';
export { default as Svg } from 'react-native-svg/src/elements/Svg';

export { Circle, Line, Path, Polygon, Polyline, Svg } from 'react-native-svg';

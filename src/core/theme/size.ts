import { Dimensions, PixelRatio } from 'react-native';

// Style tables are built once, when their component is loaded, so the window is read once too.
const { width, height } = Dimensions.get('window');

/** Points on this phone for a horizontal size on the 375-point-wide design canvas. */
export const wp = (size: number) => PixelRatio.roundToNearestPixel((size / 375) * width);

/** Points on this phone for a vertical size on the 812-point-high design canvas. */
export const hp = (size: number) => PixelRatio.roundToNearestPixel((size / 812) * height);

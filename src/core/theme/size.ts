import { Dimensions, PixelRatio } from 'react-native';

// Styles are created once, when their module loads, so the window's size is read only once.
const window = Dimensions.get('window');

/** The widest phone, held upright. */
const MAX_PHONE_WIDTH = 480;

/**
 * On tablets and unfolded phones, sizes are those of the design. They must not grow with the window, since it may
 * become narrow while the app runs (rotation, folding, split screen) and the sizes would stay.
 */
const { width, height } = window.width > MAX_PHONE_WIDTH ? { width: 375, height: 812 } : window;

/** Converts a size of the 375-point-wide design to points on this phone. */
export const wp = (size: number) => PixelRatio.roundToNearestPixel((size / 375) * width);

/**
 * Converts a vertical size of the 812-point-high design to points on this phone. On short phones it is up to a third
 * smaller.
 */
export const hp = (size: number) => PixelRatio.roundToNearestPixel((size / 812) * height);

/**
 * The style of a page's content, or of the content container of its list. In a wide window the content is as wide as on
 * the widest phone, and centred. So its rows keep their height, and a list its position, when a tablet is turned.
 */
export const column = { width: '100%', maxWidth: MAX_PHONE_WIDTH, alignSelf: 'center' } as const;

/** The minimum width and height of a touch target, in points. Not scaled. */
export const MIN_TOUCH_SIZE = 44;

/**
 * The negative margin that lets a touch target extend beyond a smaller visible element without taking more space. No
 * other control may be in that margin, since the view that is rendered later would get the touches.
 */
export const overhang = (visibleSize: number) => Math.min(0, (visibleSize - MIN_TOUCH_SIZE) / 2);

export const space = {
  /** Inside an element. */
  xs: wp(4),
  /** Between neighbouring elements. */
  s: wp(8),
  /** Between rows. */
  m: wp(12),
  /** Inside a card. */
  l: wp(16),
  /** Between sections. */
  xl: wp(24),
  /** Around an empty state. */
  xxl: wp(32),
  screenEdge: wp(14),
  /** The horizontal padding of dialogs and sheets. */
  overlayEdge: wp(20),
  /** Beside the media of an opinion. */
  mediaEdge: wp(5),
  betweenTiles: wp(2),
};

/**
 * The style of a touch target where there is too little space for the height of `MIN_TOUCH_SIZE`. It extends
 * slightly beyond the visible element.
 */
export const compactTarget = {
  minHeight: 24,
  justifyContent: 'center',
  paddingVertical: space.xs,
  marginVertical: -space.xs,
} as const;

export const radius = {
  /** Buttons and form fields. */
  control: wp(5),
  /** Pictures, cards and menus. */
  card: wp(10),
  /** Dialogs and comment bubbles. */
  dialog: wp(14),
  sheet: wp(20),
  /** Avatars, chips, comment and message fields. */
  round: 999,
};

const textStyle = (size: number, line: number, weight: 400 | 500 | 700) => ({
  fontFamily: `Inter${weight}`,
  fontSize: wp(size),
  lineHeight: wp(line),
});

/** The text styles: `<Text type="note">`. A text field uses one as its style. */
export const textStyles = {
  /** Titles of tabs, large amounts. */
  title: textStyle(24, 30, 700),
  /** Headings of sections, statistics. */
  heading: textStyle(18, 24, 700),
  /** Captions; in bold, titles of sheets and dialogs. */
  lead: textStyle(16, 22, 400),
  /** Messages, menu items. */
  item: textStyle(15, 20, 400),
  body: textStyle(14, 20, 400),
  /** Counts; in bold, buttons. */
  label: textStyle(13, 18, 500),
  /** Usernames, times, hints. */
  note: textStyle(12, 16, 400),
};

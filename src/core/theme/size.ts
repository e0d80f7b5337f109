import { Dimensions, PixelRatio } from 'react-native';

// Style tables are built once, when their component is loaded, so the window is read once too.
const window = Dimensions.get('window');

/**
 * A tablet and an unfolded phone show more than a phone, not the same larger: they can be turned, folded or split while
 * the app runs, and sizes that fit no phone would then stay.
 */
const { width, height } = window.width > 600 ? { width: 375, height: 812 } : window;

/** Points on this phone for a horizontal size on the 375-point-wide design canvas. */
export const wp = (size: number) => PixelRatio.roundToNearestPixel((size / 375) * width);

/** Points on this phone for a vertical size on the 812-point-high design canvas. Short phones shrink it by a third. */
export const hp = (size: number) => PixelRatio.roundToNearestPixel((size / 812) * height);

/** What a finger needs each way, on any phone: never scaled. */
export const TARGET = 44;

/**
 * The margin of a target around something smaller, with which it takes no more room than that. The room must be free:
 * whatever is drawn there later takes the touches, and whatever was drawn before loses them.
 */
export const overhang = (drawn: number) => Math.min(0, (drawn - TARGET) / 2);

export const space = {
  /** Within a thing. */
  xs: wp(4),
  /** Between neighbours. */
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
  /** Of dialogs and sheets. */
  overlayEdge: wp(20),
  /** Of the media in an opinion. */
  mediaEdge: wp(5),
  betweenTiles: wp(2),
};

/** The style of a target between neighbours that leave it no full height: it takes a little more than it draws. */
export const tight = {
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

const face = (size: number, line: number, weight: 400 | 500 | 700) => ({
  fontFamily: `Inter${weight}`,
  fontSize: wp(size),
  lineHeight: wp(line),
});

/** `<Text type="note">`; a text field takes one as its style. */
export const type = {
  /** A tab's title, a large amount. */
  title: face(24, 30, 700),
  /** Sections, figures. */
  heading: face(18, 24, 700),
  /** Captions; in bold, titles of sheets and dialogs. */
  lead: face(16, 22, 400),
  /** Messages, menu rows. */
  item: face(15, 20, 400),
  body: face(14, 20, 400),
  /** Counts; in bold, buttons. */
  label: face(13, 18, 500),
  /** Usernames, times, hints. */
  note: face(12, 16, 400),
};

const shared = {
  primary: '#1880a1',
  secondary: '#003E6B',
  success: '#28a745',
  info: '#0570E7',
  gray: '#F2F2F4',
  white: '#FFFFFF',
  black: '#000000',
  danger: '#e74c3c',
  dark: '#424242',
  grayeTain: '#DCDCDC',
  grayLight: '#D3D3D3',
  grayArgent: '#C0C0C0',
  grayDark: '#A9A9A9',
  secondaryTextColor: '#808080',
};

type Role = keyof typeof shared | 'primaryTextColor' | 'borderColor' | 'backgroundColor' | 'backgroundContainer';

/**
 * The colours of a theme. `backgroundContainer` is the background of bars and cards. The similar `containerBackground`
 * exists only in the light theme, and `backgroundTextInput` only in the dark one.
 */
export type Palette = Readonly<Record<Role, string>> & {
  readonly containerBackground?: string;
  readonly backgroundTextInput?: string;
};

/** The light palette. Also for colours that are the same in both themes. */
export const color = {
  ...shared,
  containerBackground: '#F1F1F1',
  primaryTextColor: '#000000',
  borderColor: '#F1F1F1',
  backgroundColor: '#FFFFFF',
  backgroundContainer: '#FFFFFF',
} as const satisfies Palette;

export const darkColor = {
  ...shared,
  primaryTextColor: '#FFFFFF',
  borderColor: '#616161',
  backgroundTextInput: '#414141',
  backgroundColor: '#323436',
  backgroundContainer: '#323436',
} as const satisfies Palette;

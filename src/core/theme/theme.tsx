import { createContext, type ReactNode, use, useState } from 'react';
import { Appearance } from 'react-native';
import { SystemBars } from '@/platform/screen';
import { storage } from '../storage/storage';
import { color, darkColor, type Palette } from './color';

export type Theme = 'light' | 'dark';

type ThemeValue = {
  isLightMode: boolean;
  isDarkMode: boolean;
  theme: Theme;
  /** The palette in force. */
  colors: Palette;
  /** For texts and icons, since the palettes' own grey, brand colour and red are too dark to read on the dark ground. */
  quiet: string;
  accent: string;
  danger: string;
  /** Counters that include the user, nothing else. */
  highlight: string;
  /** Round fields, pills, waiting pictures, pressed rows. */
  fill: string;
  /** Separators. */
  line: string;
  /** The ground of a form's fields. */
  field: string;
  /** For the rare colour or picture that has no role above: `byTheme('#ebfafe', '#212121')`. */
  byTheme: <Value>(light: Value, dark: Value) => Value;
  /** The other theme, now and at every later start. */
  toggleTheme: () => void;
  /** Recolours the system's bars alone. */
  changeNavBar: (theme: Theme) => void;
};

const looks = {
  light: {
    theme: 'light',
    isLightMode: true,
    isDarkMode: false,
    colors: color,
    quiet: '#696969',
    accent: color.primary,
    danger: color.danger,
    highlight: color.info,
    fill: color.gray,
    line: '#DEDEDE',
    field: color.backgroundColor,
    byTheme: <Value,>(light: Value, _dark: Value) => light,
  },
  dark: {
    theme: 'dark',
    isLightMode: false,
    isDarkMode: true,
    colors: darkColor,
    quiet: darkColor.grayArgent,
    accent: '#5fbcda',
    danger: '#ff8a7d',
    highlight: '#6cb2ff',
    fill: darkColor.backgroundTextInput,
    line: darkColor.borderColor,
    field: darkColor.backgroundTextInput,
    byTheme: <Value,>(_light: Value, dark: Value) => dark,
  },
} as const;

const bars = {
  light: <SystemBars icons="dark" navigationBackground="#f1f1f1" />,
  dark: <SystemBars icons="light" navigationBackground="black" />,
};

export const ThemeContext = createContext<ThemeValue>({
  ...looks.light,
  toggleTheme: () => {},
  changeNavBar: () => {},
});

/** What the user chose, else how the phone looks. Known before the first frame, so that a dark room sees no flash. */
function themeAtStart(): Theme {
  const theme = storage.appTheme.get() ?? Appearance.getColorScheme();
  return theme === 'dark' ? 'dark' : 'light';
}

export function ThemeProvider({ children }: { children: ReactNode }) {
  const [theme, setTheme] = useState(themeAtStart);
  const [barsTheme, changeNavBar] = useState(theme);

  const toggleTheme = () => {
    const next = theme === 'light' ? 'dark' : 'light';
    setTheme(next);
    changeNavBar(next);
    storage.appTheme.set(next);
  };

  return (
    <ThemeContext value={{ ...looks[theme], toggleTheme, changeNavBar }}>
      {bars[barsTheme]}
      {children}
    </ThemeContext>
  );
}

export const useTheme = () => use(ThemeContext);

/** For a page that is white in both themes: whatever stands on it takes the light colours. */
export function ForceLightTheme({ children }: { children: ReactNode }) {
  return <ThemeContext value={{ ...useTheme(), ...looks.light }}>{children}</ThemeContext>;
}

/** The same for a page that is black in both. */
export function ForceDarkTheme({ children }: { children: ReactNode }) {
  return <ThemeContext value={{ ...useTheme(), ...looks.dark }}>{children}</ThemeContext>;
}

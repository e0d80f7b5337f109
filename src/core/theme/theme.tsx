import { createContext, type ReactNode, use, useState } from 'react';
import { Appearance } from 'react-native';
import { SystemBars } from '@/platform/screen';
import { storage } from '../storage/storage';
import { useStored } from '../storage/useStored';
import { color, darkColor, type Palette } from './color';

export type Theme = 'light' | 'dark';

type ThemeValue = {
  isLightMode: boolean;
  isDarkMode: boolean;
  theme: Theme;
  /** The colours of the current theme. */
  colors: Palette;
  /**
   * The colour of secondary texts and icons. Like `accent` and `danger` it is readable in both themes, unlike the
   * colours of `colors`.
   */
  quiet: string;
  /** The colour of links, selected items and other highlighted texts and icons. */
  accent: string;
  /** The colour of errors and of destructive actions. */
  danger: string;
  /** Highlights counters that include the user's own reaction. */
  highlight: string;
  /** The background of round fields, chips, loading pictures and pressed rows. */
  fill: string;
  /** The colour of separators. */
  line: string;
  /** The background of form fields. */
  field: string;
  /**
   * Selects one of two values, for the rare colour or picture that has no name above: `byTheme('#ebfafe', '#212121')`.
   */
  byTheme: <Value>(light: Value, dark: Value) => Value;
  /** Switches to the other theme and stores it. */
  toggleTheme: () => void;
  /** Changes only the colours of the system bars. */
  changeNavBar: (theme: Theme) => void;
};

const themes = {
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
  ...themes.light,
  toggleTheme: () => {},
  changeNavBar: () => {},
});

/** The theme that the user selected, or else that of the phone at the start. */
function useChosenTheme(): Theme {
  const [phoneTheme] = useState(Appearance.getColorScheme);
  const theme = useStored(storage.appTheme) ?? phoneTheme;
  return theme === 'dark' ? 'dark' : 'light';
}

export function ThemeProvider({ children }: { children: ReactNode }) {
  const theme = useChosenTheme();
  const [barsTheme, changeNavBar] = useState<Theme>();

  const toggleTheme = () => {
    changeNavBar(undefined);
    storage.appTheme.set(theme === 'light' ? 'dark' : 'light');
  };

  return (
    <ThemeContext value={{ ...themes[theme], toggleTheme, changeNavBar }}>
      {bars[barsTheme ?? theme]}
      {children}
    </ThemeContext>
  );
}

export const useTheme = () => use(ThemeContext);

/** The light theme for all children. For pages that are white in both themes. */
export function ForceLightTheme({ children }: { children: ReactNode }) {
  return <ThemeContext value={{ ...useTheme(), ...themes.light }}>{children}</ThemeContext>;
}

/** The dark theme for all children. For pages that are black in both themes. */
export function ForceDarkTheme({ children }: { children: ReactNode }) {
  return <ThemeContext value={{ ...useTheme(), ...themes.dark }}>{children}</ThemeContext>;
}

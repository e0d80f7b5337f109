import { useTheme } from '../theme/theme';
import { TopBar } from './TopBar';

/** The system's status bar over the theme's own ground. */
export function ThemedTopBar() {
  const { colors, byTheme } = useTheme();
  return <TopBar style={byTheme('dark', 'light')} backgroundColor={colors.backgroundColor} />;
}

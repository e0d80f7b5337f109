import { useTheme } from '../theme/theme';
import { TopBar } from './TopBar';

/** The system's status bar in the colours of the theme. */
export function ThemedTopBar() {
  const { colors, byTheme } = useTheme();
  return <TopBar style={byTheme('dark', 'light')} backgroundColor={colors.backgroundColor} />;
}

import type { MaterialTopTabNavigationOptions } from '@react-navigation/material-top-tabs';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

/** The look of every row of top tabs; a tab's screen is made when it is first shown. */
export function useTopTabs(): MaterialTopTabNavigationOptions {
  const { colors, isLightMode } = useTheme();
  const active = isLightMode ? colors.primary : colors.white;
  return {
    lazy: true,
    tabBarActiveTintColor: active,
    tabBarInactiveTintColor: colors.secondaryTextColor,
    tabBarIndicatorStyle: { backgroundColor: active, height: 3 },
    tabBarLabelStyle: { fontFamily: 'Inter700', fontSize: wp(13), textTransform: 'none' },
    tabBarStyle: { backgroundColor: colors.backgroundColor, elevation: 0, shadowOpacity: 0 },
  };
}

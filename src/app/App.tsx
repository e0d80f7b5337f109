import { DarkTheme, DefaultTheme, NavigationContainer } from '@react-navigation/native';
import { Suspense, useEffect } from 'react';
import { ErrorBoundary } from 'react-error-boundary';
import { StyleSheet, View } from 'react-native';
import { containerRules } from '@/core/navigation/rules';
import { useTheme } from '@/core/theme/theme';
import { viewHasChanged, wholeApp } from '@/core/ui/secondTap';
import { hideSplash } from '@/platform/app';
import { useIsReady } from './begin';
import { FallbackComponent } from './FallbackComponent';
import { deepLinkConfig, forgetLink, navigationRef, openFurtherLinks } from './navigation/deepLinks';
import { Providers } from './Providers';
import { RootSwitch } from './RootSwitch';

function Navigation() {
  const { colors, byTheme } = useTheme();
  const base = byTheme(DefaultTheme, DarkTheme);
  useEffect(openFurtherLinks, []);
  return (
    <NavigationContainer
      ref={navigationRef}
      linking={deepLinkConfig}
      documentTitle={{ formatter: () => 'Vokari' }}
      theme={{ ...base, colors: { ...base.colors, background: colors.backgroundColor } }}
      onStateChange={viewHasChanged}
      {...containerRules}
    >
      <Suspense>
        <View style={styles.root} onLayout={hideSplash} {...wholeApp}>
          <RootSwitch />
        </View>
      </Suspense>
    </NavigationContainer>
  );
}

export function App() {
  if (!useIsReady()) return null;
  return (
    <ErrorBoundary FallbackComponent={FallbackComponent} onError={forgetLink}>
      <Providers>
        <Navigation />
      </Providers>
    </ErrorBoundary>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 } });

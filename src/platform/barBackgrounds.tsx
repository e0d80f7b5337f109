import { type ComponentType, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import { barBackgrounds } from './bars';
import { device } from './device';

/** Android's system bars are transparent. Two strips behind them, drawn over the app, give them their colours. */
export function withBarBackgrounds(App: ComponentType): ComponentType {
  if (device.os !== 'android') return App;
  return function Root() {
    return (
      <>
        <App />
        <Strips />
      </>
    );
  };
}

function Strips() {
  const { statusBackground, navigationBackground } = useSyncExternalStore(barBackgrounds.onChange, barBackgrounds.get);
  const { top = 0, bottom = 0 } = initialWindowMetrics?.insets ?? {}; // no hook: this is outside `SafeAreaProvider`
  return (
    <>
      <View style={[styles.strip, { top: 0, height: top, backgroundColor: statusBackground }]} />
      <View style={[styles.strip, { bottom: 0, height: bottom, backgroundColor: navigationBackground }]} />
    </>
  );
}

const styles = StyleSheet.create({ strip: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' } });

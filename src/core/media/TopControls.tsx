import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '../theme/size';

/** Behind the controls the gradient is dark enough for white text on a white picture. It fades out below them. */
const FADE = { colors: ['#0000009E', '#0000008F', '#00000040', '#00000000'], locations: [0, 0.62, 0.8, 1] } as const;

/** A row of white controls below the status bar, on a dark gradient that keeps them readable over any picture. */
export function TopControls({ children }: { children: ReactNode }) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.row, { paddingTop: top + space.xs }]}>
      <LinearGradient {...FADE} style={styles.fade} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: space.s,
    paddingBottom: space.xl,
    pointerEvents: 'box-none',
  },
  fade: { position: 'absolute', inset: 0, bottom: -space.xl, pointerEvents: 'none' },
});

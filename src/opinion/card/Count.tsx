import { StyleSheet } from 'react-native';
import { color } from '@/core/theme/color';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

export const countOf = (count: unknown) => Math.max(0, Number(count) || 0);

/** The colour of a counter's icon and number. `isOwn`: the user has reacted, commented or shared. */
export function useCounterColor(isOwn: boolean, isOnClip = false) {
  const { highlight, quiet } = useTheme();
  if (isOwn) return highlight;
  return isOnClip ? color.white : quiet;
}

export function Count({ value, color, isOnClip }: { value: number; color: string; isOnClip?: boolean }) {
  return (
    <Text
      type={isOnClip ? 'body' : 'label'}
      weight={isOnClip ? '700' : undefined}
      color={color}
      numberOfLines={1}
      style={styles.figure}
    >
      {String(value)}
    </Text>
  );
}

const styles = StyleSheet.create({ figure: { fontVariant: ['tabular-nums'] } });

export const counterStyles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  column: { alignItems: 'center', justifyContent: 'center' },
});

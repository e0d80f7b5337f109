import { StyleSheet } from 'react-native';
import { minutesAndSeconds } from '../../format/dates';
import { Text } from '../../ui/Text';

export type Position = { positionMs: number; lengthMs: number };

/** Rounds down: 59.6 s is "0:59". */
export const formatPosition = (ms: number) => minutesAndSeconds(Math.floor(ms / 1000));

/** "0:05 / 1:15" */
export function SoundTime({ positionMs, lengthMs }: Position) {
  return (
    <Text type="note" numberOfLines={1} style={styles.time}>
      {`${formatPosition(positionMs)} / ${formatPosition(lengthMs)}`}
    </Text>
  );
}

const styles = StyleSheet.create({ time: { flexShrink: 0, fontVariant: ['tabular-nums'] } });

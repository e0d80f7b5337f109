/*
 * Counts the seconds since its mounting with an interval and shows them as minutes and seconds; a
 * new recording starts at zero because the clock is mounted anew.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { minutesAndSeconds } from '../../format/dates';
import { color } from '../../theme/color';
import { radius, space } from '../../theme/size';
import { Text } from '../../ui/Text';

/** Shows the time since it was mounted. */
export function RecordingClock() {
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    // The effect runs once, so it must add to the previous value: `seconds` would stay 0 in this
    // closure.
    const timer = setInterval(() => setSeconds((before) => before + 1), 1000);
    return () => clearInterval(timer);
  }, []);
  return (
    <Text role="timer" weight="700" color={color.white} style={styles.clock}>
      {minutesAndSeconds(seconds)}
    </Text>
  );
}

const styles = StyleSheet.create({
  clock: {
    marginLeft: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    borderRadius: radius.control,
    overflow: 'hidden',
    backgroundColor: color.danger,
    fontVariant: ['tabular-nums'],
  },
});

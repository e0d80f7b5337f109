import { StyleSheet } from 'react-native';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from '../ui/Text';
import { useClock } from './clock';
import { formatDate, getRemainingTime, toTimestamp } from './dates';

/**
 * The time until a poll closes, or nothing if it is closed. Screen readers read the closing time, which doesn't change
 * every second.
 */
export function Countdown({ until }: { until: string | null | undefined }) {
  const { quiet } = useTheme();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const end = toTimestamp(until);
  const timeLeft = useClock((now) => getRemainingTime(end, now), end); // updates until `end`
  if (!timeLeft) return null;

  const date = formatDate(end, 'D MMMM, HH:mm', language);
  return (
    <Text
      role="timer"
      aria-label={inLanguage(`Sondage ouvert jusqu’au ${date}`, `Poll open until ${date}`)}
      weight="700"
      size={11}
      color={quiet}
      numberOfLines={1}
      style={styles.time}
    >
      {timeLeft}
    </Text>
  );
}

const styles = StyleSheet.create({
  // Skewed, since the app's font has no italic style and a phone doesn't synthesize one.
  time: {
    flexShrink: 0,
    minWidth: wp(55),
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
    transform: [{ skewX: '-10deg' }],
  },
});

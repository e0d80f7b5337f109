import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { MIN_TOUCH_SIZE } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { Button } from '../Button';
import { Spinner } from '../Spinner';
import { Text } from '../Text';

/** Shown instead of a picker until its list has loaded: a spinner, or a retry button. */
export function MissingList({ hasFailed, onRetry }: { hasFailed: boolean; onRetry: () => void }) {
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  if (!hasFailed) return <Spinner style={styles.row} />;
  return (
    <View style={styles.row}>
      <Text role="alert" color={quiet} style={styles.text}>
        {inLanguage('Le chargement a échoué.', 'Loading has failed.')}
      </Text>
      <Button variant="plain" text={inLanguage('Réessayer', 'Try again')} onPress={onRetry} style={styles.retry} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: MIN_TOUCH_SIZE },
  text: { flex: 1 },
  retry: { width: 'auto', paddingHorizontal: 0 },
});

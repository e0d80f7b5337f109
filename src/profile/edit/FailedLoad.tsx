import { StyleSheet, View } from 'react-native';
import { Button } from '@/core/ui/Button';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';

/** Above a form that can be written in, but lacks what was to be loaded. */
export function FailedLoad({ onRetry }: { onRetry: () => void }) {
  const inLanguage = useInLanguage();
  return (
    <View style={styles.row}>
      <Text role="alert" style={styles.text}>
        {inLanguage('Le chargement a échoué.', 'Loading has failed.')}
      </Text>
      <Button look="plain" text={inLanguage('Réessayer', 'Try again')} onPress={onRetry} style={styles.retry} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  text: { flex: 1 },
  retry: { width: 'auto', paddingHorizontal: 0 },
});

import { StyleSheet, View } from 'react-native';
import { Button } from '@/core/ui/Button';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';

/** Shown above the form if its data could not be loaded. The form can be filled in nevertheless. */
export function FailedLoad({ onRetry }: { onRetry: () => void }) {
  const inLanguage = useInLanguage();
  return (
    <View style={styles.row}>
      <Text role="alert" style={styles.text}>
        {inLanguage('Le chargement a échoué.', 'Loading has failed.')}
      </Text>
      <Button variant="plain" text={inLanguage('Réessayer', 'Try again')} onPress={onRetry} style={styles.retry} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  text: { flex: 1 },
  retry: { width: 'auto', paddingHorizontal: 0 },
});

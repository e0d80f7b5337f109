import { StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { space } from '../../theme/size';
import { Text } from '../../ui/Text';

/** Replaces the time and the progress bar of a player after a failure. */
export function SoundFailure() {
  const inLanguage = useInLanguage();
  return (
    <Text role="alert" type="note" style={styles.text}>
      {inLanguage("L'audio ne peut pas être lu.", 'The audio cannot be played.')}
    </Text>
  );
}

const styles = StyleSheet.create({ text: { flex: 1, marginRight: space.m } });

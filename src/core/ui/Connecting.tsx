import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { color } from '../theme/color';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Button } from './Button';
import { Spinner } from './Spinner';
import { Text } from './Text';

type Props = {
  /** Shows a "Cancel" button. Set while the switch can still be cancelled. */
  onCancel?: () => void;
};

/** Replaces the whole app while the user switches accounts. */
export function Connecting({ onCancel }: Props) {
  const inLanguage = useInLanguage();
  const message = inLanguage('Connexion en cours...', 'Login in progress...');
  const { colors } = useTheme();
  return (
    <View style={[styles.container, { backgroundColor: colors.backgroundColor }]}>
      <Spinner label={message} size="large" color={color.grayDark} />
      <Text weight="700">{message}</Text>
      {onCancel && <Button variant="outlined" text={inLanguage('Annuler', 'Cancel')} onPress={onCancel} />}
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m },
});

import { StyleSheet, View } from 'react-native';
import type { ChatViewMessage } from '@/core/records/chat';
import { color } from '@/core/theme/color';
import { space, wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';

const check = { set: 'Ionicons', name: 'checkmark-sharp', size: 16, color: color.white } as const;

/** The icons take the same width, so that a bubble keeps its size when its message is read. */
export function SendingStatus({ status }: Pick<ChatViewMessage, 'status'>) {
  const inLanguage = useInLanguage();
  // "no" and "yes" tell whether the partner has read the message.
  const label = {
    pending: inLanguage("En attente d'envoi", 'Waiting to be sent'),
    failed: inLanguage('Non envoyé', 'Not sent'),
    no: inLanguage('Envoyé', 'Sent'),
    yes: inLanguage('Lu', 'Read'),
  }[status];
  if (!label) return null; // the server may send another status
  if (status === 'failed')
    return (
      <View style={styles.status}>
        <Icon set="Ionicons" name="alert-circle" size={15} color={color.white} />
        <Text size={10} weight="700" color={color.white} style={styles.label}>
          {label}
        </Text>
      </View>
    );

  return (
    <View role="img" aria-label={label} style={styles.status}>
      {status === 'pending' ? (
        <Icon set="Ionicons" name="time-outline" size={15} color={color.white} />
      ) : (
        <Icon {...check} />
      )}
      {status === 'yes' && <Icon {...check} style={styles.secondCheck} />}
    </View>
  );
}

const styles = StyleSheet.create({
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: wp(21),
    height: wp(16),
    marginLeft: space.xs,
  },
  label: { marginLeft: space.xs / 2 },
  secondCheck: { marginLeft: -wp(11) },
});

import { StyleSheet } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { unsentWarning } from '@/pages/accounts/unsentWarning';
import { showAlert } from '@/platform/dialogs';
import { signOutOrAlert } from '../signOutOrAlert';

export function SignOut() {
  const text = useText();
  const { accent } = useTheme();
  const ask = () =>
    showAlert(text('profilParam:logout'), [text('profilParam:logoutDesc'), unsentWarning()].join('\n\n').trim(), {
      buttons: [
        { text: text('profilParam:cancel'), style: 'cancel' },
        { text: text('profilParam:logout'), style: 'destructive', onPress: signOutOrAlert },
      ],
    });
  return (
    <Touch pressEffect="highlight" onPress={ask} style={styles.row}>
      <Icon name="log-out" size={22} color={accent} />
      <Text type="item" weight="700" color={accent}>
        {text('profilParam:logout')}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.l,
  },
});

import { StyleSheet } from 'react-native';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { openInApp } from '@/platform/links';
import { TextLink } from './TextLink';

/** What somebody agrees to by signing in or up, with links to both documents. */
export function Terms({ of }: { of: 'login' | 'register' }) {
  const text = useText();
  const { quiet } = useTheme();
  const open = (address: string) => void openInApp(address);
  return (
    <Text type="note" color={quiet} style={styles.line}>
      {text(`${of}:confidentiality.first`)}
      <TextLink onPress={() => open(text('profilParam:linkCommunityStandardandPrivacyPolicies'))}>
        {text(`${of}:confidentiality.second`)}
      </TextLink>
      {text(`${of}:confidentiality.third`)}
      <TextLink onPress={() => open(text('profilParam:linkConfidentiality'))}>
        {text(`${of}:confidentiality.four`)}
      </TextLink>
    </Text>
  );
}

const styles = StyleSheet.create({ line: { textAlign: 'center', maxWidth: 420 } });

import { StyleSheet } from 'react-native';
import { color } from '@/core/theme/color';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { openInApp } from '@/platform/links';

/** What somebody agrees to by signing in, with links to both documents. */
export function Terms() {
  const text = useText();
  const link = (label: TextKey, address: TextKey) => (
    <Text size={12} accessibilityRole="link" style={styles.link} onPress={() => void openInApp(text(address))}>
      {text(label)}
    </Text>
  );
  return (
    <Text size={12} style={styles.line}>
      {text('login:confidentiality.first')}
      {link('login:confidentiality.second', 'profilParam:linkCommunityStandardandPrivacyPolicies')}
      {text('login:confidentiality.third')}
      {link('login:confidentiality.four', 'profilParam:linkConfidentiality')}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { textAlign: 'center' },
  link: { color: color.primary },
});

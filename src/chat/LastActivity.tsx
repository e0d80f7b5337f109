import { StyleSheet } from 'react-native';
import { fromNow } from '@/core/format/dates';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useLanguage } from '@/i18n/i18n';

/** When the partner was last active. Empty if the partner does not share it. */
export function LastActivity({ user_last_activity }: { user_last_activity?: string | null }) {
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  const ago = fromNow(user_last_activity, useLanguage());
  if (!ago) return null;
  return (
    <Text weight="700" color={quiet} numberOfLines={1} style={styles.line}>
      {inLanguage('Connecté(e)', 'Connected')} {ago}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { fontSize: wp(10), lineHeight: wp(14), marginLeft: wp(60), marginBottom: wp(3) },
});

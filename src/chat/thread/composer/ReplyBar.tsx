import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { fullName, type Person } from '@/core/people/person';
import { useSession } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import type { ComposerStore } from './composerStore';

/** Shows the message that the user is replying to. */
export function ReplyBar({ composer, partner }: { composer: ComposerStore; partner: Person }) {
  const inLanguage = useInLanguage();
  const { accent, quiet } = useTheme();
  const me = useSession((state) => state.user.user_id);
  const replyTo = useStore(composer.store, (state) => state.replyTo);
  if (!replyTo) return null;

  return (
    <View style={styles.bar}>
      <View style={[styles.quote, { borderColor: accent }]}>
        <Text type="label" weight="700" color={accent} numberOfLines={1}>
          {replyTo.user._id === me
            ? inLanguage('Répondre à votre message', 'Reply to your message')
            : `${inLanguage('Répondre à', 'Reply to')} ${fullName(partner)}`}
        </Text>
        <Text color={quiet} numberOfLines={1}>
          {replyTo.text}
        </Text>
      </View>
      <IconButton
        name="x"
        size={22}
        color={quiet}
        label={inLanguage('Ne plus répondre', 'Stop replying')}
        onPress={() => composer.handleReplyMessage(null)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.screenEdge,
    paddingRight: space.xs,
    paddingTop: space.xs,
  },
  quote: { flex: 1, paddingLeft: space.s, borderLeftWidth: 3 },
});

import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/core/format/dates';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import type { OpinionRecord } from '@/core/records/opinions';
import { beginningOf } from '@/core/text/markup';
import { useRenderText } from '@/core/text/useRenderText';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLanguage, useText } from '@/i18n/i18n';

/** The author's names without badges, the caption, and the link to the opinion. */
export function DescriptionClips({ opinion }: { opinion: OpinionRecord }) {
  const { sond_id, sond_user, sond_caption, sond_publishing, user } = opinion;
  const text = useText();
  const language = useLanguage();
  const { accent } = useTheme();
  const { push } = useAppNavigation();
  const caption = useRenderText(beginningOf(sond_caption ?? ''));
  return (
    <View style={styles.block}>
      <Touch role="link" onPress={() => push('Profil', { user_id: sond_user })} style={styles.names}>
        <Text type="lead" weight="700" numberOfLines={1}>
          {fullName(user)}
        </Text>
        {!!user.user_username && (
          <Text type="note" weight="700" numberOfLines={1}>
            @{user.user_username}
          </Text>
        )}
      </Touch>
      {caption.length > 0 && <Text numberOfLines={2}>{caption}</Text>}
      <Touch
        role="link"
        onPress={() => push('ViewOpinion', { sond_id, sourceFrom: 'ViewOpinionClips' })}
        style={styles.link}
      >
        <Text type="note" weight="700" color={accent}>
          {text('opinion:viewOpinion')}
        </Text>
        <Text type="note">{formatDate(sond_publishing, 'DD MMM YYYY HH:mm', language)}</Text>
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { flex: 1, alignItems: 'flex-start', gap: space.xs, pointerEvents: 'box-none' },
  names: { maxWidth: '100%', justifyContent: 'center' },
  link: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: space.m,
  },
});

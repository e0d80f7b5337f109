import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import type { OpinionRecord } from '@/core/records/opinions';
import { beginningOf } from '@/core/text/markup';
import { useRenderText } from '@/core/text/useRenderText';
import { overhang, space, textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { ResultCard } from './ResultCard';

/** An opinion in the search results: its author and its first lines. */
export const OpinionSearchCard = memo(function OpinionSearchCard({ opinion }: { opinion: OpinionRecord }) {
  const { sond_id, sond_caption, user } = opinion;
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  const { push } = useAppNavigation();
  const caption = useRenderText(beginningOf(sond_caption ?? ''));
  const open = () => push('ViewOpinion', { sond_id, sourceFrom: 'Search' });
  const name = fullName(user);

  return (
    <ResultCard onPress={open} style={styles.card}>
      <SondUserFan
        {...user}
        sourceFrom="Search"
        besideNames={
          <IconButton
            name="chevron-right"
            size={22}
            color={quiet}
            label={inLanguage(`Ouvrir l'opinion de ${name}`, `Open the opinion of ${name}`)}
            onPress={open}
            style={styles.open}
          />
        }
      />
      {caption.length > 0 && <Text numberOfLines={4}>{caption}</Text>}
    </ResultCard>
  );
});

const TWO_LINES = textStyles.body.lineHeight + textStyles.note.lineHeight;

const styles = StyleSheet.create({
  card: { gap: space.m },
  open: { alignItems: 'flex-end', marginVertical: overhang(TWO_LINES) }, // no higher than the names beside it
});

import { StyleSheet } from 'react-native';
import { Countdown } from '@/core/format/Countdown';
import { formatCash } from '@/core/format/numbers';
import type { OpinionRecord } from '@/core/records/opinions';
import { space, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { icon_android } from '@/core/ui/assets';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { bundledImage, PlainImage, PlainView } from '@/platform/plain';
import { toggleBookmark } from './actions';
import { countOf } from './Count';

export function BookmarkToggle({ opinion }: { opinion: OpinionRecord }) {
  const inLanguage = useInLanguage();
  const { accent, quiet } = useTheme();
  const isBookmarked = !!opinion.is_bookmarked;
  const count = countOf(opinion.bookmark_count);
  return (
    <Touch
      role="checkbox"
      aria-checked={isBookmarked}
      aria-label={`${inLanguage('Favori', 'Favorite')}, ${formatCash(count)}`}
      onPress={() => toggleBookmark(opinion)}
      style={[styles.control, styles.counted]}
    >
      <Icon
        set="Ionicons"
        name={isBookmarked ? 'bookmark' : 'bookmark-outline'}
        size={18}
        color={isBookmarked ? accent : quiet}
      />
      {count > 0 && (
        <Text type="note" color={quiet} style={styles.count}>
          {formatCash(count)}
        </Text>
      )}
    </Touch>
  );
}

/** The button that opens the options menu. */
export function SondSettings({ onPress }: { onPress: () => void }) {
  const { quiet } = useTheme();
  return (
    <IconButton
      name="more-horizontal"
      size={18}
      color={quiet}
      label="Options"
      onPress={onPress}
      style={styles.control}
    />
  );
}

/** Icons for the audience, and the time left to vote. */
export function SondTime({
  agora,
  sond_diffusion,
  pollEnd,
}: Pick<OpinionRecord, 'agora' | 'sond_diffusion'> & { pollEnd: string | null }) {
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  const isRestricted = agora ? !!agora.ago_private : !!Number(sond_diffusion);
  const audience = isRestricted
    ? inLanguage('Opinion privée', 'Private opinion')
    : inLanguage('Opinion publique', 'Public opinion');
  return (
    <PlainView style={styles.marks}>
      <PlainView accessible role="img" accessibilityLabel={audience}>
        <Icon name={isRestricted ? 'users' : 'globe'} size={14} color={quiet} />
      </PlainView>
      {!!pollEnd && <Countdown until={pollEnd} />}
      <PlainImage {...bundledImage(icon_android)} style={styles.logo} />
    </PlainView>
  );
}

const styles = StyleSheet.create({
  // The icon is aligned with the name. The touch target extends upwards, where there is space, and slightly below the
  // names.
  control: {
    alignItems: 'center',
    justifyContent: 'flex-start',
    marginVertical: -space.s,
    paddingTop: space.s + 1,
  },
  counted: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'center', gap: space.xs },
  count: { lineHeight: wp(18) }, // the same as its icon
  marks: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: textStyles.body.lineHeight },
  logo: { width: wp(15), height: wp(15) },
});

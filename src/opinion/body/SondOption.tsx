import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatCash } from '@/core/format/numbers';
import { SondVideoAttachment } from '@/core/media/tiles/SondVideoAttachment';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import { ownChoice, shareOfVotes, vote } from '@/core/reactions/vote';
import { VoteBar } from '@/core/reactions/VoteBar';
import type { OpinionRecord, PollOption } from '@/core/records/opinions';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useIsTextLarge } from '@/core/theme/textScale';
import { useTheme } from '@/core/theme/theme';
import { icon_ios } from '@/core/ui/assets';
import { Picture } from '@/core/ui/Picture';
import { RadioCircle } from '@/core/ui/RadioButton';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLatest } from '@/core/ui/useLatest';
import { useInLanguage } from '@/i18n/i18n';

const MEDIA_HEIGHT = wp(175);
/** High enough that no choice is truncated: beside large counts, a line may hold only a word or two. */
const MAX_LINES = 50;

const percentage = (progress: number) => `${(progress * 100).toFixed(progress === 0 || progress === 1 ? 0 : 2)}%`;

/**
 * One choice of a poll. A tap on its text votes; a tap on its picture opens the picture. Half as wide as the card, or
 * full width with large text.
 */
export function SondOption({ opinion, option }: { opinion: OpinionRecord; option: PollOption }) {
  const { accent, quiet, byTheme, line } = useTheme();
  const isTextLarge = useIsTextLarge();
  const { opt_id, opt_libelle } = option;
  const votes = option.votes_count ?? 0;
  const total = opinion.votes_count ?? 0;
  const isChosen = ownChoice(opinion) === opt_id;
  const progress = shareOfVotes(votes, total);
  const counts = `${formatCash(votes)}/${formatCash(total)}`;
  const opinionRef = useLatest(opinion); // a ref, so that a like or a new comment doesn't re-render the button

  return (
    <View style={[styles.place, isTextLarge && styles.wide]}>
      <View style={[styles.tile, { borderColor: byTheme('#E8E8E8', line) }]}>
        {opinion.options.some(({ opt_image }) => opt_image) && <OptionMedia option={option} />}
        <Touch
          role="radio"
          aria-checked={isChosen}
          aria-label={[opt_libelle, counts, percentage(progress)].filter(Boolean).join(', ')}
          onPress={() => void vote(opinionRef.current, opt_id)}
          style={styles.answer}
        >
          <View style={[styles.row, styles.choice]}>
            <RadioCircle isSelected={isChosen} />
            <Text type="label" weight="700" color={accent} numberOfLines={MAX_LINES} style={styles.label}>
              {opt_libelle}
            </Text>
            <Text type="note" weight="700" color={quiet} style={styles.figure}>
              {counts}
            </Text>
          </View>
          <View style={styles.row}>
            <VoteBar progress={progress} />
            <Text type="note" weight="700" style={[styles.figure, styles.percentage]}>
              {percentage(progress)}
            </Text>
          </View>
        </Touch>
      </View>
    </View>
  );
}

/** If any choice has media, the others show a placeholder, so that the tiles line up. */
function OptionMedia({ option }: { option: PollOption }) {
  const inLanguage = useInLanguage();
  const [isOpen, setOpen] = useState(false);
  const uri = option.opt_image;
  const opt_libelle = option.opt_libelle ?? '';

  if (!uri) {
    return (
      <View style={[styles.media, styles.placeholder]}>
        <Image source={icon_ios} accessibilityLabel="" style={styles.faint} />
      </View>
    );
  }
  if (option.opt_type === 'video') {
    const video = {
      sond_picture: uri,
      sond_thumbnail: option.opt_thumbnail,
      sond_width: option.opt_width,
      sond_height: option.opt_height,
      sond_size: option.opt_size,
      sond_duration: option.opt_duration,
      sond_extension: option.opt_extension,
    };
    return <SondVideoAttachment attachment={video} width="100%" height={MEDIA_HEIGHT} />;
  }
  return (
    <>
      <Touch
        pressEffect="dim"
        aria-label={inLanguage(`Photo : ${opt_libelle}`, `Picture: ${opt_libelle}`)}
        onPress={() => setOpen(true)}
      >
        <Picture uri={uri} label="" ratio="fromStyle" style={styles.media} />
      </Touch>
      {isOpen && (
        <PictureViewer pictures={[{ uri }]} caption={opt_libelle} entrance="slide" onClose={() => setOpen(false)} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  place: { width: '50%', padding: space.betweenTiles },
  wide: { width: '100%' },
  tile: { flexGrow: 1, borderWidth: 1, borderRadius: radius.control, overflow: 'hidden' },
  media: { height: MEDIA_HEIGHT },
  placeholder: { backgroundColor: color.black },
  faint: { flex: 1, opacity: 0.1 },
  answer: { flexGrow: 1, justifyContent: 'space-between', gap: space.xs, padding: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  choice: { alignItems: 'flex-start' },
  label: { flex: 1 },
  figure: { fontVariant: ['tabular-nums'] },
  percentage: { minWidth: wp(50), textAlign: 'right' },
});

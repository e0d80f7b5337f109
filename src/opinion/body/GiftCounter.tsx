import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Coin } from '@/core/coins/Coin';
import { formatCash } from '@/core/format/numbers';
import type { OpinionRecord } from '@/core/records/opinions';
import { useSession } from '@/core/session/session';
import { space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { ActionSheetOpinionGifts } from './ActionSheetOpinionGifts';

/** The coins that an opinion has earned. A tap opens the gifts, except for the author. */
export function GiftCounter({ opinion, isPreview }: { opinion: OpinionRecord; isPreview?: boolean }) {
  const inLanguage = useInLanguage();
  const { accent, danger } = useTheme();
  const isOwn = useSession(({ user }) => user.user_id === opinion.sond_user);
  const [isOpen, setOpen] = useState<boolean>(); // undefined: not mounted before the first tap
  const total = Number(opinion.sond_total_recompense) ? formatCash(opinion.sond_total_recompense) : '';
  const label = inLanguage('Cadeaux', 'Gifts') + (total && `, ${total} coins`);
  const iconAndTotal = (
    <>
      <Icon name="gift" size={15} color={opinion.sond_gifts_given ? danger : accent} />
      {!!total && (
        <>
          <Text size={10} color={accent}>
            {total}
          </Text>
          <Coin size={13} />
        </>
      )}
    </>
  );

  if (isOwn || isPreview) {
    return (
      <View accessible role="img" aria-label={label} style={styles.target}>
        {iconAndTotal}
      </View>
    );
  }
  return (
    <>
      <Touch aria-label={label} onPress={() => setOpen(true)} style={styles.target}>
        {iconAndTotal}
      </Touch>
      {isOpen !== undefined && (
        <ActionSheetOpinionGifts opinion={opinion} open={isOpen} onClose={() => setOpen(false)} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // Smaller than a full target, because of the translation row above and the media below.
  target: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    minWidth: MIN_TOUCH_SIZE,
    minHeight: 28,
  },
});

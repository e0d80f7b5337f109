import { StyleSheet, View } from 'react-native';
import type { NotificationRecord } from '@/core/records/notifications';
import { beginningOf } from '@/core/text/markup';
import { useRenderText } from '@/core/text/useRenderText';
import { radius, space, TARGET, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { RequestButtons } from './RequestButtons';
import { senderHolder } from './senderHolder';
import { stripOf } from './strips';

type Props = {
  notification: NotificationRecord;
  /** Without it a press on the strip is one on the whole notification. */
  onPress?: () => void;
};

/** Under the sentence: what it is about, or the way there, and the answers to a request. */
export function NotificationStrip({ notification, onPress }: Props) {
  const text = useText();
  const { colors, accent, line } = useTheme();
  const strip = stripOf(notification);
  const caption = useRenderText(beginningOf(strip?.caption ?? ''));
  if (!strip) return null;
  const holder = notification.notif_type === 2 ? senderHolder(notification) : background_opinion;
  const Ground = onPress ? Touch : View;
  return (
    <Ground
      role={onPress && 'link'}
      onPress={onPress}
      style={[styles.strip, { backgroundColor: colors.backgroundColor, borderColor: line }]}
    >
      {strip.picture !== undefined && (
        <Picture uri={strip.picture} label="" ratio={1} holder={holder} style={styles.picture} />
      )}
      <Text
        type="label"
        weight={strip.way ? '500' : '400'}
        color={strip.way && accent}
        numberOfLines={1}
        style={styles.text}
      >
        {strip.way ? text(strip.way) : caption}
      </Text>
      <RequestButtons notification={notification} />
    </Ground>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center', // of a single line, which is lower than the strip
    gap: space.s,
    minHeight: TARGET,
    padding: space.s,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.card,
  },
  picture: { width: wp(40), borderRadius: radius.control },
  text: { flex: 1 },
});

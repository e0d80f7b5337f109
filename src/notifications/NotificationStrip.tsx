import { StyleSheet, View } from 'react-native';
import type { NotificationRecord } from '@/core/records/notifications';
import { beginningOf } from '@/core/text/markup';
import { useRenderText } from '@/core/text/useRenderText';
import { radius, space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { NOTIFICATION_TYPE } from './notificationType';
import { RequestButtons } from './RequestButtons';
import { senderPlaceholder } from './senderPlaceholder';
import { stripOf } from './strips';
import { requestKindOf } from './wording';

type Props = {
  notification: NotificationRecord;
  /** If omitted, the card around the strip handles the tap. */
  onPress?: () => void;
};

/** The box below the sentence: the related opinion or a link, and the buttons of a request. */
export function NotificationStrip({ notification, onPress }: Props) {
  const text = useText();
  const { colors, accent, line } = useTheme();
  const strip = stripOf(notification);
  const caption = useRenderText(beginningOf(strip?.caption ?? ''));
  if (!strip) return null;
  const placeholder =
    notification.notif_type === NOTIFICATION_TYPE.agora ? senderPlaceholder(notification) : background_opinion;
  const Container = onPress ? Touch : View;
  return (
    <Container
      role={onPress && 'link'}
      onPress={onPress}
      style={[styles.strip, { backgroundColor: colors.backgroundColor, borderColor: line }]}
    >
      {strip.picture !== undefined && (
        <Picture uri={strip.picture} label="" ratio={1} placeholder={placeholder} style={styles.picture} />
      )}
      <Text
        type="label"
        weight={strip.linkText ? '500' : '400'}
        color={strip.linkText && accent}
        numberOfLines={1}
        style={styles.text}
      >
        {strip.linkText ? text(strip.linkText) : caption}
      </Text>
      {requestKindOf(notification) && <RequestButtons notification={notification} />}
    </Container>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center', // centres a single line, which is lower than the strip
    gap: space.s,
    minHeight: MIN_TOUCH_SIZE,
    padding: space.s,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.card,
  },
  picture: { width: wp(40), borderRadius: radius.control },
  text: { flex: 1 },
});

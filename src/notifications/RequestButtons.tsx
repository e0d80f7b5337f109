import { StyleSheet, View } from 'react-native';
import type { NotificationRecord } from '@/core/records/notifications';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Icon } from '@/core/ui/Icon';
import { useText } from '@/i18n/i18n';
import { useIsAnswered } from './answered';
import { answerRequest } from './answerRequest';
import { useIsOpened } from './opened';
import { requestOf } from './wording';

const Accepting = () => <Icon name="user-plus" size={14} color={color.white} />;

/** Answers in place, as long as the notification is new. */
export function RequestButtons({ notification }: { notification: NotificationRecord }) {
  const text = useText();
  const { danger } = useTheme();
  const request = requestOf(notification);
  const isAnswered = useIsAnswered(notification);
  if (useIsOpened(notification) || isAnswered || !request) return null;
  return (
    <View style={styles.buttons}>
      <Button
        text={text(request === 'buddy' ? 'audienceReceivedCard:accept' : 'membersListAgora:approve')}
        icon={request === 'buddy' ? Accepting : undefined}
        onPress={() => void answerRequest(notification, true)}
        style={styles.button}
        buttonTextStyle={styles.text}
      />
      <Button
        text={text('audienceReceivedCard:refuse')}
        onPress={() => void answerRequest(notification, false)}
        style={[styles.button, styles.refuse, { borderColor: danger }]}
        buttonTextStyle={[styles.text, { color: danger }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: wp(8) },
  button: { width: 'auto', height: 32, borderRadius: wp(8) },
  text: { fontSize: wp(12) },
  refuse: { backgroundColor: 'transparent', borderWidth: 1 },
});

import { StyleSheet } from 'react-native';
import type { NotificationRecord } from '@/core/records/notifications';
import { color } from '@/core/theme/color';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Icon } from '@/core/ui/Icon';
import { useText } from '@/i18n/i18n';
import { useIsAnswered } from './answered';
import { answerNotification } from './answerNotification';
import { useIsOpened } from './opened';
import { requestKindOf } from './wording';

const Accepting = () => <Icon name="user-plus" size={16} color={color.white} />;

/** Answers in place, as long as the notification is new. */
export function RequestButtons({ notification }: { notification: NotificationRecord }) {
  const text = useText();
  const { danger } = useTheme();
  const request = requestKindOf(notification);
  const isAnswered = useIsAnswered(notification);
  if (useIsOpened(notification) || isAnswered || !request) return null;
  const answer = (isAccepted: boolean) => () => void answerNotification(notification, isAccepted);
  return (
    <ButtonRow style={styles.buttons}>
      <Button
        text={text(request === 'buddy' ? 'audienceReceivedCard:accept' : 'membersListAgora:approve')}
        icon={request === 'buddy' ? Accepting : undefined}
        onPress={answer(true)}
      />
      <Button
        text={text('audienceReceivedCard:refuse')}
        onPress={answer(false)}
        look="outlined"
        style={{ borderColor: danger }}
        buttonTextStyle={{ color: danger }}
      />
    </ButtonRow>
  );
}

const styles = StyleSheet.create({
  buttons: { width: '100%' },
});

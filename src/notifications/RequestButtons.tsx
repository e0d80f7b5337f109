import { useQuery } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import { audienceQuery } from '@/audience/queries';
import { toTimestamp } from '@/core/format/dates';
import type { NotificationRecord } from '@/core/records/notifications';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Icon } from '@/core/ui/Icon';
import { useIsDoneAfterPause } from '@/core/ui/removedRows';
import { RowButtons } from '@/core/ui/RowButtons';
import { TouchArea } from '@/core/ui/TouchArea';
import { useText } from '@/i18n/i18n';
import { useIsAnswered } from './answered';
import { answerNotification } from './answerNotification';
import { useIsOpened } from './opened';
import { requestKindOf } from './wording';

const AcceptIcon = () => <Icon name="user-plus" size={16} color={color.white} />;

/** True if the user has answered the buddy request elsewhere, or if the sender has withdrawn it. */
function useIsSettled({ notif_from, notif_created }: NotificationRecord) {
  const me = useSession(({ user }) => user.user_id);
  const { data: isWaiting = true, dataUpdatedAt } = useQuery({
    ...audienceQuery(me),
    enabled: false, // the screen loads it
    select: ({ invite_received }) => invite_received.some(({ user_id }) => user_id === notif_from),
  });
  return !isWaiting && dataUpdatedAt > toTimestamp(notif_created); // older lists don't contain the request yet
}

/**
 * The buttons that accept or refuse a request, while its notification is new and the request is unanswered. Render them
 * for requests only: they subscribe to the user's lists of people.
 */
export function RequestButtons({ notification }: { notification: NotificationRecord }) {
  const text = useText();
  const { danger } = useTheme();
  const request = requestKindOf(notification);
  const isAnswered = useIsAnswered(notification);
  const isSettled = useIsSettled(notification) && request === 'buddy';
  const isDone = useIsOpened(notification) || isAnswered || isSettled;
  if (useIsDoneAfterPause(isDone)) return null;
  const answer = (isAccepted: boolean) => () => void answerNotification(notification, isAccepted);
  return (
    // Takes the touches beside the buttons, and those on hidden buttons. Otherwise they would open the notification.
    <TouchArea onPress={() => {}} style={styles.buttons}>
      <RowButtons isAnswered={isDone}>
        <ButtonRow>
          <Button
            text={text(request === 'buddy' ? 'audienceReceivedCard:accept' : 'membersListAgora:approve')}
            icon={request === 'buddy' ? AcceptIcon : undefined}
            onPress={answer(true)}
          />
          <Button
            text={text('audienceReceivedCard:refuse')}
            onPress={answer(false)}
            variant="outlined"
            style={{ borderColor: danger }}
            buttonTextStyle={{ color: danger }}
          />
        </ButtonRow>
      </RowButtons>
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  buttons: { width: '100%' },
});

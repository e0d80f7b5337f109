import { useQuery } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import { audienceQuery } from '@/audience/queries';
import { toTimestamp } from '@/core/format/dates';
import type { RequestRow } from '@/core/records/audience';
import type { NotificationRecord } from '@/core/records/notifications';
import { useSession } from '@/core/session/session';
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

const AcceptIcon = () => <Icon name="user-plus" size={16} color={color.white} />;

/** True if the user has accepted the request elsewhere, such as on the sender's profile. */
function useIsAccepted({ notif_from, notif_created }: NotificationRecord) {
  const me = useSession(({ user }) => user.user_id);
  // A former buddy who sends a new request may still be in the cached lists, with a date before the request.
  const isOlder = (row: Partial<RequestRow>) =>
    !!row.pivot?.budd_response_date && toTimestamp(row.pivot.budd_response_date) < toTimestamp(notif_created);
  const { data = false } = useQuery({
    ...audienceQuery(me),
    enabled: false, // the screen loads it
    select: ({ friends_invited, friends_accepted }) =>
      [...friends_invited, ...friends_accepted].some((row) => row.user_id === notif_from && !isOlder(row)),
  });
  return data;
}

/**
 * The buttons that accept or refuse a request, while its notification is new and the request is unanswered. Render them
 * for requests only: they subscribe to the lists of the user's buddies.
 */
export function RequestButtons({ notification }: { notification: NotificationRecord }) {
  const text = useText();
  const { danger } = useTheme();
  const request = requestKindOf(notification);
  const isAnswered = useIsAnswered(notification);
  const isAlreadyBuddy = useIsAccepted(notification) && request === 'buddy';
  if (useIsOpened(notification) || isAnswered || isAlreadyBuddy) return null;
  const answer = (isAccepted: boolean) => () => void answerNotification(notification, isAccepted);
  return (
    <ButtonRow style={styles.buttons}>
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
  );
}

const styles = StyleSheet.create({
  buttons: { width: '100%' },
});

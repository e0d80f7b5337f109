import { useQuery } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import { audienceQuery } from '@/audience/queries';
import { isBuddy, relationsFromLists } from '@/audience/relationState';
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

const Accepting = () => <Icon name="user-plus" size={16} color={color.white} />;

/** Also true if the user has accepted the request elsewhere, such as on the sender's profile. */
function useIsBuddy(user_id: number) {
  const me = useSession(({ user }) => user.user_id);
  const { data = false } = useQuery({
    ...audienceQuery(me),
    enabled: false, // the screen loads it
    select: (lists) => isBuddy(relationsFromLists(lists, user_id)),
  });
  return data;
}

/** The buttons that accept or refuse a request, while its notification is new and the request is unanswered. */
export function RequestButtons({ notification }: { notification: NotificationRecord }) {
  const text = useText();
  const { danger } = useTheme();
  const request = requestKindOf(notification);
  const isAnswered = useIsAnswered(notification);
  const isAlreadyBuddy = useIsBuddy(notification.notif_from) && request === 'buddy';
  if (useIsOpened(notification) || isAnswered || isAlreadyBuddy || !request) return null;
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

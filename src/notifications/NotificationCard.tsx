import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { opinionQuery } from '@/core/cache/opinionQuery';
import { queryClient } from '@/core/cache/queryClient';
import { useClock } from '@/core/format/clock';
import { shortAge } from '@/core/format/dates';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { Circle } from '@/core/people/Circle';
import { fullName, nameIconsLabel } from '@/core/people/person';
import { PersonName } from '@/core/people/PersonName';
import type { NotificationRecord } from '@/core/records/notifications';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { TouchArea } from '@/core/ui/TouchArea';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import { goToProfil, goToViewNotification } from './goToViewNotification';
import { kindIconOf } from './kindIcons';
import { NotificationIcon } from './NotificationIcon';
import { NotificationStrip } from './NotificationStrip';
import { NOTIFICATION_TYPE } from './notificationType';
import { updateNotificaionState, useIsOpened } from './opened';
import { senderPlaceholder } from './senderPlaceholder';
import { wordingOf } from './wording';

type Props = { notification: NotificationRecord };

/** Loads the opinion in advance, so that it opens without a delay. */
function usePrefetchedOpinion(sond_id: number | null) {
  useEffect(() => {
    if (sond_id) void queryClient.prefetchQuery({ ...opinionQuery(sond_id), staleTime: Infinity });
  }, [sond_id]);
}

function Card({ notification }: Props) {
  const { colors, quiet, fill, line, byTheme } = useTheme();
  const language = useLanguage();
  const inLanguage = useInLanguage();
  const navigation = useAppNavigation();
  const isOpened = useIsOpened(notification);
  const { notif_type, notif_opid, notif_created, user_from: sender } = notification;
  usePrefetchedOpinion(notif_type === NOTIFICATION_TYPE.opinion ? notif_opid : null);

  const name = fullName(sender);
  const wording = wordingOf(notification, language);
  const age = useClock((now) => shortAge(notif_created, now));
  const unread = isOpened ? '' : inLanguage(', non lue', ', unread');
  const open = () => {
    updateNotificaionState(notification);
    goToViewNotification(notification, navigation);
  };
  const openProfile = () => goToProfil(notification, navigation);
  const bandColor = isOpened ? colors.backgroundColor : byTheme('#ebfafe', '#212121');

  return (
    <TouchArea
      onPress={open}
      style={({ pressed }) => [styles.band, { backgroundColor: pressed ? fill : bandColor, borderColor: line }]}
    >
      <View style={styles.top}>
        <NotificationIcon kindIcon={kindIconOf(notification)} />
        <Circle
          onPress={openProfile}
          label={inLanguage(`Profil de ${name}`, `Profile of ${name}`)}
          style={styles.circle}
        >
          <Avatar person={sender} placeholder={senderPlaceholder(notification)} />
        </Circle>
        {/* Screen readers skip the `TouchArea`, and press this instead. */}
        <Touch
          role="link"
          aria-label={`${name}${nameIconsLabel(sender, inLanguage)} ${wording} ${age}${unread}`}
          onPress={open}
          style={styles.texts}
        >
          <PersonName person={sender} />
          <Text numberOfLines={3}>{wording}</Text>
        </Touch>
        <Text aria-hidden type="note" color={quiet}>
          {age}
        </Text>
        <Icon name="chevron-right" size={16} color={quiet} />
      </View>
      {/* The strip of a birthday opens the profile without marking the notification as opened. */}
      <NotificationStrip
        notification={notification}
        onPress={notif_type === NOTIFICATION_TYPE.birthday ? openProfile : undefined}
      />
    </TouchArea>
  );
}

/** The content of a notification never changes, so a reloaded record does not re-render the card. */
export const NotificationCard = memo(
  Card,
  ({ notification: a }, { notification: b }) =>
    a.notif_id === b.notif_id && a.notif_local_state === b.notif_local_state,
);

const styles = StyleSheet.create({
  band: {
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.m,
    gap: space.s,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  top: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  circle: { width: wp(50), borderWidth: 1.5, padding: 1.5 },
  texts: { flex: 1, justifyContent: 'center' },
});

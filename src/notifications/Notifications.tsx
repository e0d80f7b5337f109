import { useFocusEffect } from '@react-navigation/native';
import { useInfiniteQuery } from '@tanstack/react-query';
import { useIsBlocked } from '@/core/people/blocked';
import type { NotificationRecord } from '@/core/records/notifications';
import { appStore } from '@/core/store/appStore';
import { PagedListWithButtons, TOP_TOLERANCE } from '@/core/ui/PagedListWithButtons';
import { EmptyState } from '@/core/ui/EmptyState';
import { Screen } from '@/core/ui/Screen';
import { OwnAvatar } from '@/header/OwnAvatar';
import { useText } from '@/i18n/i18n';
import { NotificationCard } from './NotificationCard';
import { reloadFirstPage, type NotificationPages, notificationsQuery } from './notificationList';
import { usePollNotifications } from './usePollNotifications';

const renderItem = ({ item }: { item: NotificationRecord }) => <NotificationCard notification={item} />;
const idOf = ({ notif_id }: NotificationRecord) => notif_id;

/** New notifications at the top don't move the rows of a user who has scrolled down. */
const keepPosition = { minIndexForVisible: 0, autoscrollToTopThreshold: TOP_TOLERANCE };

const resetBadge = () => appStore.setState({ number_notifications: 0 });

/** Resets the bell's badge when the list is opened and when it is left, since the user has seen all notifications. */
function markAsSeen() {
  resetBadge();
  return resetBadge;
}

/** The polls miss the notifications that another phone of the account has received. */
function reloadOnOpen() {
  const controller = new AbortController();
  reloadFirstPage(controller.signal);
  return () => controller.abort();
}

export function Notifications() {
  const isBlocked = useIsBlocked();
  const withoutBlocked = ({ pages, pageParams }: NotificationPages) => ({
    pages: pages.map((page) => ({ ...page, data: page.data.filter((row) => !isBlocked(row.notif_from)) })),
    pageParams,
  });
  const query = useInfiniteQuery({ ...notificationsQuery, select: withoutBlocked });
  usePollNotifications();
  useFocusEffect(markAsSeen);
  useFocusEffect(reloadOnOpen);

  return (
    <Screen title="Notifications" right={<OwnAvatar />}>
      <PagedListWithButtons
        query={query}
        idOf={idOf}
        renderItem={renderItem}
        empty={<NoNotification />}
        initialNumToRender={25}
        maxToRenderPerBatch={15}
        onEndReachedThreshold={10}
        maintainVisibleContentPosition={keepPosition}
        testID="notifications"
      />
    </Screen>
  );
}

function NoNotification() {
  const text = useText();
  return (
    <EmptyState
      icon={{ set: 'Ionicons', name: 'notifications-circle' }}
      text={text('opinionScreen:youHaveNoNotification').trim()} // the French text begins with a space
    />
  );
}

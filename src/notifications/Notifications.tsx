import { useFocusEffect } from '@react-navigation/native';
import { FlatList } from 'react-native';
import { isOffline } from '@/core/api/ApiFailure';
import type { NotificationRecord } from '@/core/records/notifications';
import { appStore } from '@/core/store/appStore';
import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { guarded } from '@/core/ui/GuardedRow';
import { Loading } from '@/core/ui/Loading';
import { Screen } from '@/core/ui/Screen';
import { OwnAvatar } from '@/header/OwnAvatar';
import { useText } from '@/i18n/i18n';
import { NotificationCard } from './NotificationCard';
import { useNotifications } from './useNotifications';

const renderItem = guarded<NotificationRecord>(({ item }) => <NotificationCard notification={item} />);
const keyExtractor = ({ notif_id }: NotificationRecord) => String(notif_id);

const emptyBell = () => appStore.getState().dispatchNotifications({ type: 'ADD_NUMBER_OF_NOTIFICATIONS', payload: 0 });

/** What was there, and what comes while the list is in view, is seen here. */
function seeAll() {
  emptyBell();
  return emptyBell;
}

export function Notifications() {
  const { notifications, loadMoreNotifications, hasMore, failure } = useNotifications();
  useFocusEffect(seeAll);

  const rest = hasMore && <Rest failure={failure} onRetry={loadMoreNotifications} />;
  return (
    <Screen title="Notifications" right={<OwnAvatar />}>
      {notifications.length > 0 ? (
        <FlatList
          data={notifications}
          renderItem={renderItem}
          keyExtractor={keyExtractor}
          initialNumToRender={25}
          maxToRenderPerBatch={15}
          onEndReached={failure ? null : loadMoreNotifications} // what failed waits to be asked for again
          onEndReachedThreshold={10}
          ListFooterComponent={rest || null}
        />
      ) : (
        rest || <NoNotification />
      )}
    </Screen>
  );
}

function NoNotification() {
  const text = useText();
  return (
    <EmptyState
      icon={{ set: 'Ionicons', name: 'notifications-circle' }}
      text={text('opinionScreen:youHaveNoNotification').trim()}
    />
  );
}

/** Stands for what is not loaded yet: under the list, or in its place. */
function Rest({ failure, onRetry }: { failure: Error | null; onRetry: () => void }) {
  const text = useText();
  if (!failure) return <Loading />;
  return <FailedState onRetry={onRetry} text={isOffline(failure) ? text('login:noInternetConnection') : undefined} />;
}

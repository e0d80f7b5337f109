import { useInfiniteQuery } from '@tanstack/react-query';
import type { PageModerationRequest } from '@/core/records/pages';
import { EmptyState } from '@/core/ui/EmptyState';
import { PagedList } from '@/core/ui/PagedList';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { useText } from '@/i18n/i18n';
import { AdminRequestCard } from './AdminRequestCard';
import { requestsQuery } from './requests';

const idOf = ({ up_id }: PageModerationRequest) => up_id;
const renderItem = ({ item }: { item: PageModerationRequest }) => <AdminRequestCard request={item} />;

export function AdminRequests() {
  const text = useText();
  const query = useInfiniteQuery(requestsQuery);
  return (
    <Screen title={text('profilParam:listOfModerationRequests')}>
      <PagedList
        query={query}
        idOf={idOf}
        renderItem={renderItem}
        ItemSeparatorComponent={Separator}
        onEndReachedThreshold={0.5}
        loadingText={text('opinion:loading')}
        empty={<EmptyState icon={{ name: 'mail' }} text={text('profilParam:noModerationRequestAvailable')} />}
      />
    </Screen>
  );
}

import { useInfiniteQuery } from '@tanstack/react-query';
import type { PageModerationRequest } from '@/core/records/pages';
import { EmptyState } from '@/core/ui/EmptyState';
import { PagedListWithButtons } from '@/core/ui/PagedListWithButtons';
import { useQueryWithRemovedRows } from '@/core/ui/removedRows';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { useText } from '@/i18n/i18n';
import { AdminRequestCard } from './AdminRequestCard';
import { requestsQuery } from './requests';

const idOf = ({ up_id }: PageModerationRequest) => up_id;
const renderItem = ({ item }: { item: PageModerationRequest }) => <AdminRequestCard request={item} />;

/** The invitations to administer pages that the user has received. */
export function AdminRequests() {
  const text = useText();
  const query = useQueryWithRemovedRows(useInfiniteQuery(requestsQuery), idOf);
  return (
    <Screen title={text('profilParam:listOfModerationRequests')}>
      <PagedListWithButtons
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

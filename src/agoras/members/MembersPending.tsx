import { isRefused } from '@/core/api/ApiFailure';
import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useInLanguage } from '@/i18n/i18n';
import { isAdministrator } from '../membershipState';
import { useAgora } from '../queries';
import { PeopleList } from './PeopleList';

/** Who has asked to join. Only administrators are told: for anybody else nothing is asked. */
export function MembersPending({ ago_id, hasSearch }: { ago_id: number; hasSearch?: boolean }) {
  const inLanguage = useInLanguage();
  const { data: view, isError, error, refetch } = useAgora(ago_id);
  const loadingText = inLanguage('Chargement des demandes...', 'Loading requests...');
  const emptyText = inLanguage('Aucune de demande disponible', 'No requests available');

  if (isAdministrator(view?.membership_status)) {
    return (
      <PeopleList
        ago_id={ago_id}
        list="pending"
        hasSearch={hasSearch}
        loadingText={loadingText}
        emptyText={emptyText}
      />
    );
  }
  if (view || isRefused(error)) {
    const toAdministrators = inLanguage(
      'Seuls les administrateurs voient les demandes.',
      'Only administrators see the requests.',
    );
    return <EmptyState icon={{ name: 'users' }} text={view ? toAdministrators : emptyText} />;
  }
  return isError ? <FailedState onRetry={() => void refetch()} /> : <Loading text={loadingText} />;
}

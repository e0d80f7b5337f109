import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useInLanguage } from '@/i18n/i18n';
import { isAdministrator } from '../membershipState';
import { useAgora } from '../queries';
import { PeopleList } from './PeopleList';

type Props = {
  ago_id: number;
  /** True as a tab beside the members: it then has the same search and loading text as their tab. */
  isTab?: boolean;
};

/** The users who have asked to join. Only administrators may load them; others see an explanation. */
export function MembersPending({ ago_id, isTab }: Props) {
  const inLanguage = useInLanguage();
  const { data: agora, isError, refetch } = useAgora(ago_id);
  const loadingText = isTab
    ? inLanguage('Chargement des membres...', 'Loading members...')
    : inLanguage('Chargement des demandes...', 'Loading requests...');

  if (isAdministrator(agora?.membership_status)) {
    return (
      <PeopleList
        ago_id={ago_id}
        list="pending"
        hasSearch={isTab}
        loadingText={loadingText}
        emptyText={inLanguage('Aucune de demande disponible', 'No requests available')}
      />
    );
  }
  if (agora) {
    const explanation = inLanguage(
      'Seuls les administrateurs voient les demandes.',
      'Only administrators see the requests.',
    );
    return <EmptyState icon={{ name: 'users' }} text={explanation} />;
  }
  return isError ? <FailedState onRetry={() => void refetch()} /> : <Loading text={loadingText} />;
}

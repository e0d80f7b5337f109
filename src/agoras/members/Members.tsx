import { useInLanguage } from '@/i18n/i18n';
import { PeopleList } from './PeopleList';

export function Members({ ago_id }: { ago_id: number }) {
  const inLanguage = useInLanguage();
  return (
    <PeopleList
      ago_id={ago_id}
      list="members"
      hasSearch
      loadingText={inLanguage('Chargement des membres...', 'Loading members...')}
      emptyText={inLanguage('Aucune membre disponible', 'No members available')}
    />
  );
}

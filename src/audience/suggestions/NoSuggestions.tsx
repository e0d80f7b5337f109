import { EmptyState } from '@/core/ui/EmptyState';
import { useInLanguage } from '@/i18n/i18n';

export function NoSuggestions() {
  const inLanguage = useInLanguage();
  return (
    <EmptyState
      icon={{ name: 'users' }}
      text={inLanguage('Aucune suggestion pour le moment.', 'No suggestions for now.')}
    />
  );
}

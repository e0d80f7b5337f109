import { EmptyState } from '@/core/ui/EmptyState';
import { useKeyboardHeight } from '@/core/ui/keyboard';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { ListName } from '../audienceLists';

/** Shown if a list is empty, or if no person matches the search. */
export function NoPeople({ list, search }: { list: ListName; search: string }) {
  const text = useText();
  const inLanguage = useInLanguage();
  const isWriting = useKeyboardHeight() > 0; // on a small phone, there is only room for the text then
  if (search)
    return (
      <EmptyState
        icon={isWriting ? undefined : { name: 'search' }}
        text={inLanguage('Aucun résultat.', 'No results.')}
      />
    );
  return (
    <EmptyState
      icon={{ set: 'Ionicons', name: 'person-circle-outline' }}
      text={text(list === 'fans' ? 'audienceBuddyCard:noFansAvailable' : 'audienceBuddyCard:noBuddyAvailable')}
    />
  );
}

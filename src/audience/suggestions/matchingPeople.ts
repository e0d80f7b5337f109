import { useQuery } from '@tanstack/react-query';
import { fullName } from '@/core/people/person';
import type { BuddySuggestion } from '@/core/records/audience';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { suggestionsQuery } from '../queries';

/** The people who match the viewer, without those whom the user has removed on this phone. */
export function useMatchingPeople(options: { enabled?: boolean; staleTime?: number } = {}) {
  const { data, isError, refetch } = useQuery({ ...suggestionsQuery, ...options });
  const removed = new Set(useStored(storage.buddiesToKnowMuted)?.map(({ user_id }) => user_id));
  return { people: data?.filter(({ user_id }) => !removed.has(user_id)), isError, refetch };
}

/** After a confirmation, hides the person from the suggestions on this phone. */
export function muetBuddyToKnow(person: BuddySuggestion) {
  const name = fullName(person);
  const remove = () => storage.buddiesToKnowMuted.set([...(storage.buddiesToKnowMuted.get() ?? []), person]);
  showAlert(
    'Confirmation',
    inLanguage(`Voulez-vous retirer ${name} de la liste ?`, `Do you want to remove ${name} from the list`),
    {
      buttons: [
        { text: text('buddy:cancel'), style: 'cancel' },
        { text: text('opinion:confirm'), onPress: remove },
      ],
    },
  );
}

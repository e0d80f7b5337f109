import { useState } from 'react';
import { useBuddies } from '@/chat/fetchBuddies';
import { isId } from '@/core/api/checks';
import { matchesName } from '@/core/people/person';
import { personMention } from '@/core/text/markup';
import { SuggestionList } from '@/core/text/SuggestionList';
import type { SuggestionsProps } from '@/core/text/TagSuggestions';

const PAGE_SIZE = 20;

/** Suggests the user's buddies. Only buddies can be mentioned in a profile. */
export function BuddySuggestions({ keyword, onChoose }: SuggestionsProps) {
  const buddies = useBuddies();
  const [limit, setLimit] = useState(PAGE_SIZE);
  if (!keyword) return null;
  const found = buddies.filter(matchesName(keyword)).filter(({ id, name }) => isId(id) && name);
  return (
    <SuggestionList
      suggestions={found.slice(0, limit).map((person) => ({ person, mention: personMention(person.id, person.name) }))}
      onChoose={onChoose}
      onNearEnd={() => limit < found.length && setLimit(limit + PAGE_SIZE)}
    />
  );
}

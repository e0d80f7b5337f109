import { useState } from 'react';
import { isId } from '@/core/api/checks';
import { matchesName } from '@/core/people/person';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { personMention } from '@/core/text/markup';
import { SuggestionList } from '@/core/text/SuggestionList';
import type { SuggestionsProps } from '@/core/text/TagSuggestions';

const MORE = 20;

/** The viewer's buddies: in the texts of a profile nobody else is mentioned. */
export function BuddySuggestions({ keyword, onChoose }: SuggestionsProps) {
  const buddies = useStored(storage.buddies) ?? [];
  const [drawn, setDrawn] = useState(MORE);
  if (!keyword) return null;
  const found = buddies.filter(matchesName(keyword)).filter(({ id, name }) => isId(id) && name);
  return (
    <SuggestionList
      suggestions={found.slice(0, drawn).map((person) => ({ person, mention: personMention(person.id, person.name) }))}
      onChoose={onChoose}
      onNearEnd={() => drawn < found.length && setDrawn(drawn + MORE)}
    />
  );
}

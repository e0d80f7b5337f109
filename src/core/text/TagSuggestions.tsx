import type { MentionSuggestion } from '../records/search';
import { agoraMention, type Mention, personMention } from './markup';
import { type Suggestion, SuggestionList } from './SuggestionList';
import { MIN_KEYWORD_LENGTH, useSuggestions } from './useSuggestions';

export type SuggestionsProps = {
  /** The text after the "@", or null while the user isn't typing a mention. */
  keyword: string | null;
  onChoose: (mention: Mention) => void;
};

function suggestionOf({ id, name, type, username, picture, user_civility }: MentionSuggestion): Suggestion {
  const person = { user_surname: name, prof_picture: picture, user_civility };
  return type === 'agora'
    ? { person: { ...person, user_username: name.replaceAll(' ', '') }, mention: agoraMention(id, name) }
    : { person: { ...person, user_username: username?.replace('@', '') }, mention: personMention(id, name) };
}

/** The people and agoras that the server finds for a keyword. */
export function TagSuggestions({ keyword, onChoose }: SuggestionsProps) {
  const { rows, isLoading, loadMoreSuggestion } = useSuggestions(keyword ?? '');
  if (!keyword || keyword.length < MIN_KEYWORD_LENGTH) return null;
  return (
    <SuggestionList
      suggestions={rows.map(suggestionOf)}
      onChoose={onChoose}
      isLoading={isLoading}
      onNearEnd={loadMoreSuggestion}
    />
  );
}

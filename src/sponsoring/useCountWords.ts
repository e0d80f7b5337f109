import { useText } from '@/i18n/i18n';

/** The word behind a count. 0 and 1 take the singular, in both languages. */
export function useCountWords() {
  const text = useText();
  const user = text('profilParam:user').toLowerCase();
  const word = (one: string, several: string) => (count: number) => (count > 1 ? several : one);
  return {
    views: word(text('opinion:view'), text('opinion:views')),
    votes: word('vote', 'votes'),
    users: word(user, `${user}s`),
  };
}

import { useText } from '@/i18n/i18n';

/** The singular or plural word after a count. 0 and 1 take the singular, in both languages. */
export function useCountWords() {
  const text = useText();
  const user = text('profilParam:user').toLowerCase();
  const word = (singular: string, plural: string) => (count: number) => (count > 1 ? plural : singular);
  return {
    views: word(text('opinion:view'), text('opinion:views')),
    votes: word('vote', 'votes'),
    users: word(user, `${user}s`),
  };
}

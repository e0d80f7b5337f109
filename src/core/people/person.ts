import type { Flag } from '../records/page';
import type { BadgeFamily, Civility } from '../records/profile';
import { findsIn, foldAccents, withoutAtSign } from '../text/matchesSearch';
import { picture_men, picture_women } from '../ui/assets';

/** Whoever can be shown: any row with a user in it may be spread into a control. An agora has a name alone. */
export type Person = {
  user_id?: number;
  user_surname?: string;
  user_name?: string;
  user_username?: string;
  user_civility?: Civility | '' | null;
  user_verified?: Flag;
  user_gold?: Flag;
  user_match_value?: number | null;
  /** The picture stands here in some lists, and on the row itself in others. */
  profile?: { prof_picture: string | null };
  prof_picture?: string | null;
} & { [Family in BadgeFamily]?: string | null };

/** The given name first; a page has none. */
export const fullName = ({ user_surname, user_name }: Pick<Person, 'user_surname' | 'user_name'>) =>
  [user_surname, user_name].filter(Boolean).join(' ');

export const pictureOf = ({ profile, prof_picture }: Pick<Person, 'profile' | 'prof_picture'>) =>
  [profile?.prof_picture, prof_picture].find((address) => address && typeof address === 'string') ?? null;

/** What the marks beside a name say, for a label that is read in place of them. */
export const markWords = (
  { user_verified, user_gold }: Pick<Person, 'user_verified' | 'user_gold'>,
  inLanguage: (french: string, english: string) => string,
) => (user_verified ? `, ${inLanguage('Vérifié', 'Verified')}` : '') + (user_gold ? ', Gold' : '');

/** Shown for a person without a picture. */
export const defaultPicture = ({ user_civility }: Pick<Person, 'user_civility'>) =>
  user_civility === 'F' ? picture_women : picture_men;

/** What each has been looked for by so far: thousands may be asked at each letter. */
const plainNames = new WeakMap<Person, string>();

function plainNamesOf(person: Person) {
  let names = plainNames.get(person);
  if (names === undefined) {
    names = foldAccents([person.user_surname, person.user_name, person.user_username].join('\n'));
    plainNames.set(person, names);
  }
  return names;
}

/** Whom a typed text finds: each of its words is a piece of the names, in whatever order. */
export function matchesName(typed: string) {
  const isFound = findsIn(withoutAtSign(typed));
  return (person: Person) => isFound(plainNamesOf(person));
}

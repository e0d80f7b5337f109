import { addUser } from '../core/addUser';
import { DAY, HOUR, MINUTE } from '../core/Clock';
import { hashPassword } from '../core/password';
import type { StoredUser } from '../rows/people';
import type { State } from '../state';
import { countries } from './content/countries';
import { pageCategories } from './content/pageCategories';
import { people, type Person } from './content/people';

const PASSWORD = hashPassword('vokari-local');

/** Details of the named accounts that the seed content lacks. */
const SPECIAL: Record<string, (state: State) => Partial<StoredUser>> = {
  awa: ({ clock }) => ({ user_wallet_balance: 20000, badges_changed_at: clock.ago(40 * DAY) }),
  ben: ({ clock }) => ({ badges_changed_at: clock.ago(DAY), always_online: true }),
  chloe: () => ({ user_wallet_balance: 1999, device_token: null }), // one coin too few for the gift Royalty
  hal: () => ({ state: 'suspended' }),
  ivy: ({ clock }) => ({ state: 'deactivated', ended_at: clock.ago(5 * DAY) }),
  leo: () => ({ user_email_verified_at: null }),
};

export function seedPeople(state: State): void {
  people.forEach((person, index) => addPerson(state, person, index));
}

function addPerson(state: State, person: Person, index: number): void {
  const { clock, media } = state;
  const isPage = person.categories !== undefined;
  const [goal = null, business = null, hobby = null, food = null, color = null] = person.badges ?? [];
  const countryIndex = countries.findIndex(({ code }) => code === person.country);
  const joined = clock.ago((700 - index * 9) * DAY);
  addUser(state, {
    user_username: person.username,
    user_email: `${person.username}@vokari.example`,
    user_surname: person.surname,
    user_name: person.name,
    user_civility: person.civility,
    user_type: isPage ? 'PAGE' : null,
    user_verified: person.verified ? 1 : 0,
    user_gold: person.gold ? 1 : 0,
    user_badge_goal: goal,
    user_badge_business: business,
    user_badge_hobby: hobby,
    user_badge_food: food,
    user_badge_color: color,
    user_ville: person.town,
    // Pages and people use the ids of different lists of countries.
    user_pays: (isPage ? state.countries[countryIndex]?.ip_country_id : countries[countryIndex]?.number) ?? null,
    user_lang_session: person.language,
    user_langue: person.language,
    user_last_activity: clock.ago((index % 7) * 5 * HOUR + (index + 3) * MINUTE),
    user_email_verified_at: joined,
    user_created_at: joined,
    user_updated_at: joined,
    user_wallet_balance: 500,
    password: PASSWORD,
    badges_changed_at: person.badges ? clock.ago(60 * DAY) : null,
    device_token: `ExponentPushToken[${person.username}]`,
    categories: (person.categories ?? []).map((name) => pageCategories.findIndex(({ fr }) => fr === name) + 1),
    profile: {
      prof_picture: media.seedUrl(person.portrait),
      prof_cover: media.seedUrl(person.cover),
      prof_title: person.title,
      prof_description: person.biography,
      prof_phone: person.phone ?? null,
      prof_site_web: person.website ?? null,
      prof_birthday: person.birthday,
    },
    ...SPECIAL[person.username]?.(state),
  });
}

/** The accounts without a special part in the seed data: all after `maison`, the last of those that have one. */
export function crowdOf(state: State): StoredUser[] {
  const { user_id: lastNamed } = seedUser(state, 'maison');
  return state.users.filter((user) => user.user_id > lastNamed);
}

/** A seed account by username. */
export function seedUser(state: State, username: string): StoredUser {
  const user = state.users.find((user) => user.user_username === username);
  if (!user) throw new Error(`No seed account ${username}`);
  return user;
}

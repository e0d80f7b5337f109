import type { StoredUser } from '../rows/people';
import type { State } from '../state';

type NewUser = Pick<StoredUser, 'user_username' | 'user_email'> &
  Partial<Omit<StoredUser, 'profile'>> & { profile?: Partial<StoredUser['profile']> };

/** Adds an account. Missing fields get the values of a new sign-up. */
export function addUser(state: State, { profile, ...fields }: NewUser): StoredUser {
  const now = state.clock.now();
  const user = state.users.insert({
    user_surname: '',
    user_name: '',
    user_civility: '',
    user_type: null,
    user_verified: 0,
    user_gold: 0,
    user_badge_goal: null,
    user_badge_business: null,
    user_badge_hobby: null,
    user_badge_food: null,
    user_badge_color: null,
    user_ville: '',
    user_pays: null,
    user_lang_session: 'fr',
    user_langue: 'fr',
    user_tagged_by: 'EVERYBODY',
    user_show_last_seen: 1,
    user_email_notification: 0,
    user_active: 1, // the app ignores it, and the back end uses `state`
    user_visible: fields.user_type === 'PAGE' ? 1 : null, // only pages can be hidden
    user_last_activity: null,
    user_oauth_provider: null,
    user_oauth_id: null,
    user_email_verified_at: null,
    user_created_at: now,
    user_updated_at: now,
    user_wallet_balance: 0,
    password: null,
    state: 'active',
    ended_at: null,
    badges_changed_at: null,
    always_online: false,
    automatic_answers: [],
    device_token: null,
    categories: [],
    ...fields,
    profile: {
      prof_user: 0,
      prof_picture: null,
      prof_cover: null,
      prof_title: null,
      prof_description: null,
      prof_email: null,
      prof_phone: null,
      prof_site_web: null,
      prof_birthday: null,
      prof_country: fields.user_pays ?? null,
      ...profile,
    },
  });
  user.profile.prof_user = user.user_id;
  return user;
}

import type { Language } from '@/i18n/texts';
import type { UserSettings } from '@/core/records/settings';
import { refuse } from '../core/answers';
import { hashPassword, verifyPassword } from '../core/password';
import { isEmailAddress, mail } from '../core/mailAndPush';
import { routes } from '../core/routes';
import type { StoredUser } from '../rows/people';
import type { State } from '../state';

const LANGUAGES: readonly (string | null)[] = ['fr', 'en'] satisfies Language[];
const TAGGED_BY: readonly (string | null)[] = [
  'EVERYBODY',
  'BUDDIES_AND_FOLLOWERS',
  'NOBODY',
] satisfies UserSettings['user_tagged_by'][];
const VERIFICATION_LINKS = [
  'facebook_profile',
  'instagram_profile',
  'twitter_profile',
  'linkedin_profile',
  'snapchat_profile',
  'wikipedia_page',
];

export default routes({
  'GET api/user/get-user-settings/{user_id}': ({ path, viewer }) => {
    if (path.user_id !== viewer.user_id) refuse({}, 403);
    const { user_lang_session, user_langue, user_tagged_by, user_email_notification } = viewer;
    return { user_settings: { user_lang_session, user_langue, user_tagged_by, user_email_notification } };
  },

  'POST api/user/set-user-settings': ({ viewer, body }) => {
    const names = ['user_lang_session', 'user_langue', 'user_tagged_by', 'user_email_notification'] as const;
    const [name, secondName] = names.filter((candidate) => body.has(candidate));
    if (!name || secondName) refuse({ message: 'Exactly one setting at a time' }, 422);
    if (name === 'user_email_notification') {
      viewer[name] = body.flag(name);
      return;
    }
    const value = body.text(name);
    const allowedValues = name === 'user_tagged_by' ? TAGGED_BY : LANGUAGES;
    if (!allowedValues.includes(value)) refuse({ message: `No ${name}` }, 422);
    Object.assign(viewer, { [name]: value });
  },

  'POST api/user/invite-buddy-by-email': ({ state, viewer, body }) => {
    const french = viewer.user_lang_session === 'fr';
    const address = body.text('user_email')?.trim() ?? '';
    if (!isEmailAddress(address)) {
      refuse({ message: french ? 'Cette adresse e-mail n’est pas valide.' : 'This is no valid e-mail address.' });
    }
    mail(state, address, 'Invitation', `${viewer.user_surname} ${viewer.user_name} invites you to Vokari.`);
    return { message: french ? 'Votre invitation est partie.' : 'Your invitation was sent.' };
  },

  'POST api/users/update-password noSuccessFlag': ({ viewer, body }) => {
    const next = body.asSent('new_password');
    if (!verifyPassword(body.asSent('password'), viewer.password)) refuse({ message: 'Wrong current password' }, 422);
    if (next === '' || next !== body.asSent('new_password_confirmation')) refuse({ message: 'Not confirmed' }, 422);
    viewer.password = hashPassword(next);
  },

  'POST api/profile/deactivate-account noSuccessFlag': ({ state, viewer }) => endAccount(state, viewer, 'deactivated'),
  'POST api/profile/delete-account noSuccessFlag': ({ state, viewer }) => endAccount(state, viewer, 'deleted'),

  'POST api/verification_demands': async ({ state, viewer, body }) => {
    const { user_id } = viewer;
    const faces = [body.file('id_card_face_1'), body.file('id_card_face_2')];
    if (faces.includes(null)) refuse({ message: 'Both faces of the card are needed' }, 422);
    if (state.verifications.find((verification) => verification.verif_user === user_id)) refuse();
    const demand = state.verifications.insert({
      verif_user: user_id,
      // In this request "name" is the given name, which our records call "surname".
      surname: body.text('verif_demand_user_name') ?? '',
      name: body.text('verif_demand_user_surname') ?? '',
      birthday: body.text('verif_demand_user_date_of_birth') ?? '',
      cards: [],
      links: Object.fromEntries(VERIFICATION_LINKS.map((name) => [name, body.text(name) ?? ''])),
    });
    for (const face of faces) if (face) demand.cards.push((await state.media.store(face)).url);
  },
});

function endAccount(state: State, user: StoredUser, newState: 'deactivated' | 'deleted'): void {
  user.state = newState;
  user.ended_at = state.clock.now();
  state.endTokens(user);
}

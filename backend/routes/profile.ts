import type { Civility, UserProfile } from '@/core/records/profile';
import { accountByUsername } from '../core/accounts';
import { addOpinion } from '../core/addOpinion';
import { refuse } from '../core/answers';
import { BADGE_FAMILIES, isBadge } from '../core/badges';
import { DAY } from '../core/Clock';
import { routes, type Call } from '../core/routes';
import { opinionPage } from '../views/feeds';
import { opinionRecord } from '../views/opinions';
import { profileDetails, userOf, userRow } from '../views/people';
import { countsOf, editData, opinionsOf } from '../views/profile';

const PROFILE_TEXTS = [
  'prof_title',
  'prof_description',
  'prof_email',
  'prof_site_web',
  'prof_phone',
  'prof_birthday',
] as const satisfies (keyof UserProfile)[];

export default routes({
  'GET api/profile/user-profile-details/{user_id}': (call) => {
    const { state, viewer, path } = call;
    const user = state.users.get(path.user_id);
    if (!user || user.state === 'deactivated' || user.state === 'deleted') refuse({ type: 'DEACTIVATED' });
    if (user.state === 'suspended') refuse({ type: 'SUSPENDED' });
    if (state.blocks.has(user.user_id, viewer.user_id)) refuse({ type: 'BLOCKED' });
    return { user_profile_details: profileDetails(call, user.user_id, countsOf(call, user.user_id)) };
  },

  'GET api/profile/user-profile-opinions/{user_id}': (call) => {
    const opinions = opinionsOf(call, userOf(call.state, call.path.user_id).user_id);
    const pinned = opinions.find((opinion) => opinion.sond_pinned === 1);
    return { opinions: opinionPage(call, opinions), pinned_opinion: pinned ? opinionRecord(call, pinned) : null };
  },

  // The path contains an id or a username. Digits are first looked up as an id.
  'GET api/profile/user-profile-info/{user}': (call) => {
    const { state, path } = call;
    const byId = /^\d+$/.test(path.user) ? state.users.get(Number(path.user)) : undefined;
    const user = byId ?? accountByUsername(state, path.user);
    if (user?.state !== 'active') refuse();
    return { user_profile_info: [userRow(call, user.user_id)] };
  },

  'GET api/user/edit-profile': ({ viewer }) => ({ data: editData(viewer) }),

  'PUT api/profiles/{user_id}': (call) => {
    if (call.path.user_id !== call.viewer.user_id) refuse({}, 403);
    editProfile(call);
  },

  'PUT api/user/update-badges': ({ state, viewer, body }) => {
    const badges = BADGE_FAMILIES.map((family) => [family, body.text(family)] as const);
    const areValid = badges.every(([family, value]) => isBadge(family, value));
    if (!areValid) refuse({ message: 'One badge of each family' }, 422);
    if (state.clock.within(viewer.badges_changed_at, 30 * DAY)) refuse();
    Object.assign(viewer, Object.fromEntries(badges), { badges_changed_at: state.clock.now() });
  },

  'POST api/users/profile-image': (call) => changePicture(call, 'prof_picture', 'UPDATE_PROFILE_PICTURE'),
  'POST api/users/cover-image': (call) => changePicture(call, 'prof_cover', 'UPDATE_COVER_PICTURE'),
});

/** Changes only the fields that were sent. */
function editProfile({ state, viewer, body }: Call): void {
  const username = body.text('user_username')?.trim();
  const owner = accountByUsername(state, username ?? null);
  if (owner && owner !== viewer) refuse({ error: 'The nickname is already taken' }, 422);
  if (body.has('user_username') && !username) refuse({ error: 'A nickname is needed' }, 422);
  const birthday = body.text('prof_birthday');
  if (birthday && !isDate(birthday)) refuse({ error: 'The birthday is no date' }, 422);

  if (username) viewer.user_username = username;
  for (const name of PROFILE_TEXTS) if (body.has(name)) viewer.profile[name] = body.text(name)?.trim() ?? null;
  for (const name of ['user_surname', 'user_name', 'user_ville'] as const) {
    if (body.has(name)) viewer[name] = body.text(name)?.trim() ?? '';
  }
  if (body.has('user_civility')) viewer.user_civility = civilityOf(body.text('user_civility'));
  if (body.has('user_pays')) viewer.user_pays = viewer.profile.prof_country = body.int('user_pays');
  if (viewer.user_type === 'PAGE') {
    // The form of a page sends its name in the field for first names.
    viewer.user_name = viewer.user_surname || viewer.user_name;
    viewer.user_surname = '';
    if (body.text('user_visible') !== null) viewer.user_visible = body.flag('user_visible');
    if (body.has('categories')) viewer.categories = body.ints('categories');
  }
  viewer.user_updated_at = state.clock.now();
}

function civilityOf(text: string | null): Civility | '' {
  return text === 'M' || text === 'F' || text === 'A' ? text : '';
}

function isDate(text: string): boolean {
  return /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text));
}

/** Publishes the new picture as an opinion, if the user wants it. */
async function changePicture(
  { state, viewer, body }: Call,
  field: 'prof_picture' | 'prof_cover',
  activity: 'UPDATE_PROFILE_PICTURE' | 'UPDATE_COVER_PICTURE',
): Promise<void> {
  const image = body.file('image') ?? refuse({ message: 'No picture' }, 422);
  const media = await state.media.store(image);
  if (media.kind !== 'image') refuse({ message: 'This is no picture' }, 422);
  viewer.profile[field] = media.url;
  if (!body.flag('publish')) return;
  addOpinion(state, {
    sond_user: viewer.user_id,
    sond_caption: body.text('caption') ?? '',
    sond_activity: activity,
    media,
  });
}

import type { AddedAccount, PageCategory, PageEntry, PageModerationRequest, PageRole } from '@/core/records/pages';
import { accountByEmail, accountByUsername, findOrAddSocialAccount, signIn } from '../core/accounts';
import { addUser } from '../core/addUser';
import { notFound, refuse } from '../core/answers';
import { verifyPassword } from '../core/password';
import { isEmailAddress } from '../core/mailAndPush';
import { routes, type Call, type View } from '../core/routes';
import type { StoredModeration, StoredUser } from '../rows/people';
import { fullUser, isShown, userOf, userRow } from '../views/people';

const ROLES: readonly (string | null)[] = ['OWNER', 'ADMIN', 'MODERATOR'] satisfies PageRole[];

export default routes({
  'GET api/my_pages': (call) => {
    const own = call.state.moderations.filter(
      (moderation) => moderation.up_user_id === call.viewer.user_id && moderation.accepted,
    );
    const pages = own.filter((moderation) => isShown(call, moderation.up_page_id));
    return { data: call.page(pages, (moderation) => pageEntry(call, userOf(call.state, moderation.up_page_id))) };
  },

  'POST api/pages': (call) => {
    const { state, viewer } = call;
    const page = addPage(call);
    state.moderations.insert({
      up_page_id: page.user_id,
      up_user_id: viewer.user_id,
      up_role: 'OWNER',
      accepted: true,
    });
    return { data: pageEntry(call, page) };
  },

  'GET api/page_categories': ({ state, query }) => {
    const text = query.text('search')?.trim().toLowerCase() ?? '';
    const data: PageCategory[] = state.pageCategories.filter(({ cat_name, cat_name_en }) =>
      `${cat_name}\n${cat_name_en}`.toLowerCase().includes(text),
    );
    return { data };
  },

  'POST api/page_moderation/send_request': ({ state, viewer, body }) => {
    const page = userOf(state, body.int('up_page_id'));
    const user = userOf(state, body.int('up_user_id'));
    const team = state.moderations.filter((moderation) => moderation.up_page_id === page.user_id);
    const allowed =
      page === viewer || team.some((moderation) => moderation.up_user_id === viewer.user_id && moderation.accepted);
    if (page.user_type !== 'PAGE' || user.user_type === 'PAGE' || !allowed) refuse({}, 403);
    if (!ROLES.includes(body.text('up_role'))) refuse({ message: 'No such role' }, 422);
    if (team.some((moderation) => moderation.up_user_id === user.user_id)) refuse();
    state.moderations.insert({
      up_page_id: page.user_id,
      up_user_id: user.user_id,
      up_role: body.text('up_role') as PageRole,
      accepted: false,
    });
  },

  'GET api/page_moderation/pending_requests': (call) => {
    const pending = call.state.moderations.filter(
      (moderation) => moderation.up_user_id === call.viewer.user_id && !moderation.accepted,
    );
    const show = ({ up_id, up_page_id }: StoredModeration): PageModerationRequest => ({
      up_id,
      page: userRow(call, up_page_id),
    });
    return { data: call.page(pending, show) };
  },
  'POST api/page_moderation/accept_request/{up_id}': (call) => {
    pendingRequest(call, call.path.up_id).accepted = true;
  },
  'POST api/page_moderation/revoke_request/{up_id}': (call) =>
    call.state.moderations.remove(pendingRequest(call, call.path.up_id)),

  // Both calls add another account to the phone. The current session stays valid.
  'POST api/multi_account/sync_with_email_password noSuccessFlag': ({ state, viewer, body }) => {
    const user = accountByEmail(state, body.text('user_email'));
    if (!user || !verifyPassword(body.asSent('user_password'), user.password)) refuse({}, 401);
    if (user === viewer) refuse({ message: 'Already added' }, 404);
    if (!user.user_email_verified_at) refuse({ message: 'The address is not confirmed' }, 403);
    return addedAccount({ state, viewer: user });
  },
  'POST api/multi_account/sync_with_social_login noSuccessFlag': ({ state, body }) =>
    addedAccount({ state, viewer: findOrAddSocialAccount(state, body) }),
});

function addedAccount(view: View): AddedAccount {
  const access_token = signIn(view.state, view.viewer);
  return { user: fullUser(view, view.viewer.user_id), access_token };
}

/** A page with a token to sign in as it. */
function pageEntry(call: Call, page: StoredUser): PageEntry {
  const { user_id, user_email, categories } = page;
  return {
    page: { ...userRow(call, user_id), user_email, categories },
    access_token: call.state.signIn(page),
    user_id,
  };
}

/** An open invitation for the viewer. */
function pendingRequest({ state, viewer }: Call, id: number): StoredModeration {
  const request = state.moderations.get(id);
  return request?.up_user_id === viewer.user_id && !request.accepted ? request : notFound('No such request');
}

function addPage({ state, viewer, body }: Call): StoredUser {
  const [name, username, email] = ['user_name', 'user_username', 'user_email'].map((field) => body.text(field)?.trim());
  if (!name || !username) refuse({ errors: {} }, 422);
  const french = viewer.user_lang_session === 'fr';
  const errors = {
    ...(accountByUsername(state, username) && {
      user_username: [french ? 'Ce pseudonyme est déjà utilisé.' : 'This nickname is already in use.'],
    }),
    ...(!isEmailAddress(email ?? '') && {
      user_email: [french ? 'Cette adresse e-mail n’est pas valide.' : 'This is no valid e-mail address.'],
    }),
    ...(accountByEmail(state, email ?? null) && {
      user_email: [french ? 'Cette adresse e-mail est déjà utilisée.' : 'This e-mail address is already in use.'],
    }),
  };
  if (!email || Object.keys(errors).length > 0) refuse({ errors }, 422);
  return addUser(state, {
    user_type: 'PAGE',
    user_name: name,
    user_username: username,
    user_email: email,
    user_pays: body.int('user_pays'),
    user_lang_session: viewer.user_lang_session,
    user_langue: viewer.user_langue,
    user_email_verified_at: state.clock.now(),
    categories: body
      .ints('categories')
      .filter((id) => state.pageCategories.some((pageCategory) => pageCategory.cat_id === id)),
    profile: {
      prof_description: body.text('prof_description'),
      prof_phone: body.text('prof_phone'),
      prof_site_web: body.text('prof_site_web'),
    },
  });
}

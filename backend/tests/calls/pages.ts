/*
 * Covers pages and their moderators, and adding a further account by password or social login.
 * Creating a page and inviting a moderator are each sent twice, and the second time must fail.
 * Requests are revoked and accepted as ben, whom the invitation names.
 */
import type { AddedAccount, PageCategory, PageEntry, PageModerationRequest } from '@/core/records/pages';
import type { State } from '../../state';
import { fullUser, userRow } from '../peopleShapes';
import type { Case } from '../calls.test';
import { list, page, record, some } from '../shape';

/**
 * Extends a user row with an email and with categories given as ids, not as category records.
 */
const entry = record<PageEntry>({
  page: { fields: { ...userRow.fields, user_email: 'text', categories: list('int') } },
  access_token: 'text',
  user_id: 'int',
});
/**
 * The up_id is what the paths for revoking and accepting a request end with.
 */
const request = record<PageModerationRequest>({ up_id: 'int', page: userRow });
const category = record<PageCategory>({ cat_id: 'int', cat_name: 'text', cat_name_en: 'text' });
/**
 * Both ways to add an account answer with these fields and nothing else.
 */
const added = record<AddedAccount>({ user: fullUser, access_token: 'text' }).fields;

export default (state: State): Case[] => {
  const id = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // Read at each call, because the request to revoke and the one to accept need not be the same: a
  // new invitation is sent between the two. Accepted requests are passed over.
  const pending = () =>
    state.moderations.find((moderation) => moderation.up_user_id === id('ben') && !moderation.accepted)?.up_id;
  // The second use repeats the username and the email, so 422 is expected with a list of texts for
  // each of them.
  const bakery = { user_name: 'Le Fournil', user_username: 'le_fournil', user_email: 'fournil@vokari.example' };
  // Sent after the old request is revoked and before the new one is accepted. The repeat, while
  // the first is still open, expects success false.
  const invite = { up_page_id: id('maison'), up_user_id: id('ben'), up_role: 'ADMIN' };
  return [
    { call: 'GET api/my_pages?page=1', successWith: { data: page(entry) } },
    { call: 'POST api/pages', body: { ...bakery, user_pays: 401, categories: [1, 3] }, successWith: { data: entry } },
    {
      call: 'POST api/pages',
      body: bakery,
      status: 422,
      wholeAnswer: {
        fields: { success: false, errors: { fields: { user_username: some('text'), user_email: some('text') } } },
      },
    },
    { call: 'GET api/page_categories', successWith: { data: some(category) } },
    { call: 'GET api/page_categories?search=rest', successWith: { data: some(category) } },
    { call: 'GET api/page_moderation/pending_requests?page=1', as: 'ben', successWith: { data: page(request) } },
    { call: () => `POST api/page_moderation/revoke_request/${pending()}`, as: 'ben', body: {} },
    { call: 'POST api/page_moderation/send_request', body: invite },
    { call: 'POST api/page_moderation/send_request', body: invite, wholeAnswer: { fields: { success: false } } },
    { call: () => `POST api/page_moderation/accept_request/${pending()}`, as: 'ben', body: {} },
    {
      call: 'POST api/multi_account/sync_with_email_password',
      body: { user_email: 'Ben@vokari.example', user_password: 'vokari-local' },
      wholeAnswer: { fields: added },
    },
    {
      call: 'POST api/multi_account/sync_with_social_login',
      body: { user_email: null, user_oauth_provider: 'apple', user_oauth_id: 'apple-1' },
      wholeAnswer: { fields: added },
    },
  ];
};

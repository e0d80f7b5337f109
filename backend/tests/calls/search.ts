/*
 * Covers the search calls: counts for each kind of result, a paged search for each kind, filters,
 * categories and suggestions for mentions. The result shapes are mostly borrowed from the users,
 * opinions and agoras, so a change there reaches these calls too.
 */
import type { MentionSuggestion, PageAdminCandidate, SearchCounts } from '@/core/records/search';
import type { State } from '../../state';
import { form } from '../forms';
import { opinion } from '../opinionShapes';
import { userRow, userRowWithRelations } from '../peopleShapes';
import type { Case } from '../calls.test';
import { list, oneOf, page, record, some } from '../shape';
import { agoraRecord } from './agoras';

/**
 * One shape for both agoras and users, told apart by type. Username, picture and civility may be
 * missing a value, since they don't suit both kinds.
 */
const suggestion = record<MentionSuggestion>({
  id: 'int',
  name: 'text',
  type: oneOf('agora', 'user'),
  username: 'text?',
  picture: 'address?',
  user_civility: oneOf('M', 'F', 'A', '', null),
});

/**
 * Adds the ids of moderation requests to a user row. It is expected just where the path asks for
 * with_moderation_request.
 */
const candidate = record<PageAdminCandidate>({
  ...userRowWithRelations.fields,
  page_moderation_requests: list({ fields: { up_id: 'int' } }),
});

export default (state: State): Case[] => {
  // The whole record is kept, as its id is needed for the moderation search and its first category
  // for the search by category.
  const maison = state.users.find((user) => user.user_username === 'maison');
  // The path search/search takes either a form with a badge and a gender, or a plain object with a
  // text. The tag call answers with the page itself, not under a named field.
  return [
    {
      call: 'POST api/search/search_counts',
      body: { search: 'bao' },
      successWith: record<SearchCounts>({
        search_person: 'int',
        search_opinion: 'int',
        search_agora: 'int',
        search_page: 'int',
      }).fields,
    },
    {
      call: 'POST api/search/search_users?page=1',
      body: { search: 'tou' },
      successWith: { search_person: page(userRowWithRelations) },
    },
    {
      call: 'POST api/search/search_opinions?page=1',
      body: { search: 'café' },
      successWith: { search_opinion: page(opinion) },
    },
    {
      call: 'POST api/search/search_agoras?page=1',
      body: { search: 'VOISINS' },
      successWith: { search_agora: page(agoraRecord) },
    },
    {
      call: 'POST api/search/search_pages?page=1',
      body: { search: 'bao' },
      successWith: { search_page: page(userRow) },
    },
    {
      call: 'POST api/search/search',
      body: form({ badge_field: 'user_badge_goal', badge_value: 'love', gender_name: 'F' }),
      successWith: { search_person: some(userRowWithRelations) },
    },
    {
      call: `POST api/search/search?with_moderation_request&page_id=${maison?.user_id}`,
      body: { search: 'whitaker' },
      successWith: { search_person: some(candidate) },
    },
    {
      call: 'POST api/search/search_page_by_category',
      body: form({ category_id_1: String(maison?.categories[0]) }),
      successWith: { search_page: some(userRow) },
    },
    { call: 'GET api/search/tag?search=sam&page=1', wholeAnswer: page(suggestion) },
  ];
};

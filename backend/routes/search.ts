import type { PageAdminCandidate } from '@/core/records/search';
import { refuse } from '../core/answers';
import { BADGE_FAMILIES } from '../core/badges';
import type { Fields } from '../core/Fields';
import { routes, type Call, type View } from '../core/routes';
import type { StoredOpinion } from '../rows/opinions';
import type { StoredUser } from '../rows/people';
import type { StoredAgora } from '../rows/chatsAgorasStories';
import { agoraRecord } from '../views/agoras';
import { newest, opinionPage } from '../views/feeds';
import { mentionSuggestions } from '../views/mentionSuggestions';
import { countryOf, isBlockedEitherWay, userRow, userRowWithRelations } from '../views/people';
import { isInFeeds } from '../views/visibility';

export default routes({
  'POST api/search/search_counts': (call) => ({
    search_person: people(call).length,
    search_opinion: opinions(call).length,
    search_agora: agoras(call).length,
    search_page: pages(call).length,
  }),

  'POST api/search/search_users': (call) => ({
    search_person: call.page(people(call), ({ user_id }) => userRowWithRelations(call, user_id)),
  }),
  'POST api/search/search_opinions': (call) => ({ search_opinion: opinionPage(call, opinions(call)) }),
  'POST api/search/search_agoras': (call) => ({
    search_agora: call.page(agoras(call), (agora) => agoraRecord(call, agora)),
  }),
  'POST api/search/search_pages': (call) => ({
    search_page: call.page(pages(call), ({ user_id }) => userRow(call, user_id)),
  }),

  'POST api/search/search': (call) => {
    if (call.query.has('with_moderation_request')) return { search_person: adminCandidates(call) };
    const found = visible(call).filter((user) => fits(call, user));
    return { search_person: found.map(({ user_id }) => userRowWithRelations(call, user_id)) };
  },

  'POST api/search/search_page_by_category': (call) => {
    const wanted = ['category_id_1', 'category_id_2', 'category_id_3'].flatMap((name) => call.body.ints(name));
    const found = visible(call).filter((user) => user.categories.some((category) => wanted.includes(category)));
    return { search_page: found.map(({ user_id }) => userRow(call, user_id)) };
  },

  'GET api/search/tag bare': (call) => {
    const found = mentionSuggestions(call, call.query.text('search') ?? '');
    return call.page(found, (suggestion) => suggestion);
  },
});

/** Returns a function that checks whether texts contain the search text. */
function searched({ body }: Call): (...texts: string[]) => boolean {
  const search = body.text('search')?.trim().toLowerCase() ?? refuse({ message: 'Nothing to search' }, 422);
  return (...texts) => texts.some((text) => text.toLowerCase().includes(search));
}

/** The accounts that the viewer may find. */
function visible({ state, viewer }: View): StoredUser[] {
  return state.users.filter(
    (user) =>
      user.state === 'active' && user.user_visible !== 0 && !isBlockedEitherWay(state, viewer.user_id, user.user_id),
  );
}

function named(call: Call): StoredUser[] {
  const holds = searched(call);
  return visible(call).filter(({ user_surname, user_name, user_username }) =>
    holds(`${user_surname} ${user_name}`, `${user_name} ${user_surname}`, user_username),
  );
}

function people(call: Call): StoredUser[] {
  return named(call).filter((user) => user.user_type !== 'PAGE');
}

function pages(call: Call): StoredUser[] {
  return named(call).filter((user) => user.user_type === 'PAGE');
}

function opinions(call: Call): StoredOpinion[] {
  const holds = searched(call);
  return newest(call.state.opinions.filter((opinion) => holds(opinion.sond_caption) && isInFeeds(call, opinion)));
}

function agoras(call: Call): StoredAgora[] {
  const holds = searched(call);
  return call.state.agoras.filter((agora) => holds(agora.ago_title));
}

/** Candidates for a page's team, with their open invitation. */
function adminCandidates(call: Call): PageAdminCandidate[] {
  const page = call.query.int('page_id');
  return people(call).map(({ user_id }) => ({
    ...userRowWithRelations(call, user_id),
    page_moderation_requests: call.state.moderations
      .filter(
        (moderation) => moderation.up_page_id === page && moderation.up_user_id === user_id && !moderation.accepted,
      )
      .map(({ up_id }) => ({ up_id })),
  }));
}

/** Whether the account meets all conditions. A search by category finds pages, any other finds people. */
function fits({ state, body }: Call, user: StoredUser): boolean {
  const badges = ['', '2', '3', '4', '5'].every((number) => {
    const family = BADGE_FAMILIES.find((candidate) => candidate === body.text(`badge_field${number}`));
    const value = body.text(`badge_value${number}`);
    return !family || !value || user[family] === value;
  });
  const gender = body.text('gender_name');
  const name = body.text('country_name');
  const country = state.countries.find((country) => country.ip_country_name === name)?.ip_country_id;
  const categories = categoriesIn(body);
  return (
    badges &&
    (!gender || user.user_civility === gender) &&
    (!name || (country !== undefined && countryOf(state, user) === country)) &&
    (categories.length > 0
      ? categories.some((category) => user.categories.includes(category))
      : user.user_type !== 'PAGE')
  );
}

/** Reads ids that are sent as `[3,7]`, as `3,7`, or in separate fields. */
function categoriesIn(body: Fields): number[] {
  return body.texts('categories').flatMap((text) => (text.match(/\d+/g) ?? []).map(Number));
}

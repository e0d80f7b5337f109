import type { BadgeFamily } from '@/core/records/profile';
import type {
  AudienceType,
  BadgeViews,
  CountryViews,
  EngagementType,
  GenderViews,
  Periodicity,
  SponsoringSummary,
} from '@/core/records/sponsoring';
import { notFound, refuse } from '../core/answers';
import { BADGE_FAMILIES } from '../core/badges';
import type { Fields } from '../core/Fields';
import { routes, type Call, type View } from '../core/routes';
import { spend } from '../core/transactions';
import type { StoredOpinion } from '../rows/opinions';
import type { StoredUser } from '../rows/people';
import { opinionRecord } from '../views/opinions';
import { countryOf } from '../views/people';
import { sponsoredOpinion } from '../views/sponsored';
import { audienceByGender, engagement, genderOf, GENDERS, percent, pollResults, tally } from '../views/statistics';
import { isInFeeds, ownOpinion, visibleOpinion } from '../views/visibility';

const COINS_A_VIEW = 40 / 1000;

const AUDIENCES = ['all', 'fans', 'buddies'] satisfies AudienceType[];
const PERIODS = ['ALL_TIME', 'DAY', 'WEEK', 'MONTH', 'YEAR'] satisfies Periodicity[];
const ENGAGEMENTS = ['views', 'likes', 'shares', 'comments', 'suggestions', 'votes'] satisfies EngagementType[];

export default routes({
  // For the top of the Home feed.
  'GET api/sponsoring/one noSuccessFlag': (call) => {
    const opinion = sponsoredOpinion(call);
    return { data: opinion ? opinionRecord(call, opinion) : null };
  },

  // For the top of "Pour toi".
  'GET api/boosting/one noSuccessFlag': (call) => {
    const { state, viewer } = call;
    const opinion = state.opinions.find(
      (opinion) => opinion.boosted && opinion.sond_user !== viewer.user_id && isInFeeds(call, opinion),
    );
    return { data: opinion ? opinionRecord(call, opinion) : null };
  },

  'POST api/sponsoring': (call) => {
    const { state, viewer, body } = call;
    const opinion = ownOpinion(call, body.int('sponsor_opinion_id') ?? 0);
    const views = body.int('sponsor_targeted_views') ?? 0;
    if (views <= 0 || views % 1000 !== 0) refuse({ message: 'Views are sold by the thousand' }, 422);
    if (state.sponsorings.find((sponsoring) => sponsoring.sponsor_opinion_id === opinion.sond_id)) refuse();
    spend(state, viewer, views * COINS_A_VIEW, { transac_type: 'Sponsoring', transac_model_id: opinion.sond_id });
    state.sponsorings.insert({
      sponsor_opinion_id: opinion.sond_id,
      sponsor_targeted_views: views,
      sponsor_targeted_genders: body.texts('sponsor_targeted_genders'),
      sponsor_targeted_countries: body.texts('sponsor_targeted_countries'),
      sponsor_targeted_badges: {
        goal: body.texts('sponsor_targeted_goal_badges'),
        business: body.texts('sponsor_targeted_business_badges'),
        hobby: body.texts('sponsor_targeted_hobby_badges'),
        food: body.texts('sponsor_targeted_food_badges'),
        color: body.texts('sponsor_targeted_color_badges'),
      },
      sponsor_targeted_age_from: body.int('sponsor_targeted_age_from') ?? 18,
      sponsor_targeted_age_to: body.int('sponsor_targeted_age_to') ?? 100,
      sponsor_date: state.clock.now(),
      brought_views: 0,
    });
  },

  'GET api/sponsoring/{sond_id} noSuccessFlag': (call) => {
    const { sond_id } = opinionForStatistics(call, call.path.sond_id);
    const sponsoring = call.state.sponsorings.find((sponsoring) => sponsoring.sponsor_opinion_id === sond_id);
    if (!sponsoring) notFound('Not sponsored');
    const remaining = sponsoring.sponsor_targeted_views - sponsoring.brought_views;
    const report: SponsoringSummary = {
      sponsoring_total_views: sponsoring.brought_views,
      sponsoring_remaining_views: remaining,
      sponsoring_remaining_coins: (remaining * COINS_A_VIEW).toFixed(2),
    };
    return report;
  },

  'GET api/sponsoring/stats/{sond_id}/byCountry': (call) => {
    const { countries } = call.state;
    const viewers = sponsoredViewers(call, call.path.sond_id);
    const names = viewers.map((user) => {
      const id = countryOf(call.state, user);
      return countries.find((country) => country.ip_country_id === id)?.ip_country_name ?? 'N/A';
    });
    return tally(names).map(([country_name, views_count]): CountryViews => ({
      country_name,
      views_count,
      total_views: viewers.length,
    }));
  },

  'GET api/sponsoring/stats/{sond_id}/byGender': (call) => {
    const viewers = sponsoredViewers(call, call.path.sond_id);
    const language = call.viewer.user_lang_session;
    return tally(viewers.map((user) => genderOf(user)[language])).map(([gender, views_count]): GenderViews => ({
      gender,
      views_count,
      total_views: viewers.length,
    }));
  },

  'GET api/sponsoring/stats/{sond_id}/byBadge': (call) => {
    const badge_type = familyIn(call.query);
    const viewers = sponsoredViewers(call, call.path.sond_id);
    return tally(viewers.map((user) => user[badge_type] ?? 'N/A')).map(([badge_value, views_count]): BadgeViews => {
      return { badge_type, badge_value, views_count, pourcentage: percent(views_count, viewers.length) };
    });
  },

  'GET api/stats/audience/byGender noSuccessFlag': (call) => ({
    data: audienceByGender(
      call,
      oneOf(AUDIENCES, call.query, 'audience_type'),
      oneOf(PERIODS, call.query, 'periodicity'),
    ),
  }),

  'GET api/stats/engagement/byGender': (call) =>
    engagement(call, oneOf(ENGAGEMENTS, call.query, 'type_engagement'), oneOf(PERIODS, call.query, 'periodicity')),

  'GET api/stats/opinions/{sond_id}': (call) => {
    const results = pollResults(call, opinionForStatistics(call, call.path.sond_id));
    const total_votes = results.reduce((sum, result) => sum + result.votes, 0);
    return results.map((result) => ({ ...result, total_votes }));
  },

  'GET api/opinions/{sond_id}/countries': (call) => {
    const { sond_id } = opinionForStatistics(call, call.path.sond_id);
    const votes = call.state.votes.filter((vote) => vote.vote_opinion === sond_id && vote.vote_comment === null);
    const votedCountries = new Set(votes.map((vote) => vote.vote_country));
    return call.state.countries.filter((country) => votedCountries.has(country.ip_country_id));
  },

  'GET api/stats/opinions/{sond_id}/byCountry': (call) => {
    const wanted = call.query.int('country_id');
    return emptyWithoutVotes(
      pollResults(call, opinionForStatistics(call, call.path.sond_id), (_, country) => country === wanted),
    );
  },

  'GET api/stats/opinions/{sond_id}/byGender': (call) => {
    const wanted = GENDERS.find(({ code }) => code === call.query.text('gender_name'));
    return emptyWithoutVotes(
      pollResults(call, opinionForStatistics(call, call.path.sond_id), (user) => genderOf(user) === wanted),
    );
  },

  'GET api/stats/opinions/{sond_id}/byBadge': (call) => {
    const family = familyIn(call.query);
    const wanted = call.query.text('badge_value');
    return emptyWithoutVotes(
      pollResults(call, opinionForStatistics(call, call.path.sond_id), (user) => user?.[family] === wanted),
    );
  },
});

/** The opinion of a request for statistics. Refuses those of other users. */
function opinionForStatistics(view: View, id: number): StoredOpinion {
  const opinion = visibleOpinion(view, id);
  if (opinion.sond_user !== view.viewer.user_id) refuse({}, 403);
  return opinion;
}

/** The viewers of a sponsored opinion, one entry for each sponsored view. */
function sponsoredViewers(call: Call, id: number): StoredUser[] {
  const { sond_id } = opinionForStatistics(call, id);
  const views = call.state.views.filter((view) => view.view_opinion === sond_id && view.sponsored);
  return views.flatMap((view) => call.state.users.get(view.view_user) ?? []);
}

/** The app expects an empty list, not a list of zeros. */
function emptyWithoutVotes<Row extends { votes: number }>(results: Row[]): Row[] {
  return results.some((row) => row.votes > 0) ? results : [];
}

function familyIn(query: Fields): BadgeFamily {
  return oneOf(BADGE_FAMILIES, query, 'badge_type');
}

function oneOf<Value extends string>(values: readonly Value[], query: Fields, name: string): Value {
  const text = query.text(name);
  return values.find((value) => value === text) ?? refuse({ message: `No such ${name}` }, 422);
}

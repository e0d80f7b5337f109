import type {
  BadgeViews,
  CountryViews,
  EngagementPeriodRow,
  EngagementType,
  AudienceGenderRow,
  GenderViews,
  PollResult,
  SponsoringSummary,
} from '@/core/records/sponsoring';
import { seedOpinion } from '../../seeds/opinions';
import type { State } from '../../state';
import { opinion } from '../opinionShapes';
import type { Case } from '../calls.test';
import { emptyList, record, some, type Shape } from '../shape';
import { country } from './app';

const byCountry = record<CountryViews>({ country_name: 'text', views_count: 'int', total_views: 'int' });
const byGender = record<GenderViews>({ gender: 'text', views_count: 'int', total_views: 'int' });
const byBadge = record<BadgeViews>({
  badge_type: 'text',
  badge_value: 'text',
  views_count: 'int',
  pourcentage: 'number',
});
const audience = record<AudienceGenderRow>({
  gender: 'text',
  users: 'int',
  total_users: 'int',
  pourcentage: 'number',
  variation: 'number',
});
const result = record<Omit<PollResult, 'total_votes'>>({
  opt_libelle: 'text',
  votes: 'int',
  pourcentage: 'number',
}).fields;

const COUNTS: Record<EngagementType, string> = {
  views: 'total_views',
  likes: 'total_likes',
  shares: 'total_shares',
  comments: 'total_comments',
  suggestions: 'total_suggestions',
  votes: 'votes',
};

function period(type: EngagementType): Shape {
  const dates = record<Pick<EngagementPeriodRow, 'date_debut_periode' | 'date_fin_periode'>>({
    date_debut_periode: 'date',
    date_fin_periode: 'date',
  });
  return { fields: { ...dates.fields, [type]: some({ fields: { [COUNTS[type]]: 'int' } }) } };
}

export default (state: State): Case[] => {
  const { sond_id } = seedOpinion(state, 'manguier');
  const sponsored = seedOpinion(state, 'awa-epinglee').sond_id;
  const [voted] = state.votes.filter((vote) => vote.vote_opinion === sond_id);
  const report = `api/stats/opinions/${sond_id}`;
  return [
    { call: 'GET api/sponsoring/one', wholeAnswer: { fields: { data: opinion } } },
    { call: 'GET api/sponsoring/one', as: 'chloe', wholeAnswer: { fields: { data: null } } },
    { call: 'GET api/boosting/one', wholeAnswer: { fields: { data: opinion } } },
    {
      call: 'POST api/sponsoring',
      body: {
        sponsor_opinion_id: sond_id,
        sponsor_targeted_views: 1000,
        sponsor_targeted_genders: [],
        sponsor_targeted_countries: ['Ghana'],
        sponsor_targeted_goal_badges: [],
        sponsor_targeted_business_badges: [],
        sponsor_targeted_hobby_badges: [],
        sponsor_targeted_food_badges: [],
        sponsor_targeted_color_badges: ['blue'],
        sponsor_targeted_age_from: 18,
        sponsor_targeted_age_to: 100,
      },
    },
    {
      call: `GET api/sponsoring/${sponsored}`,
      wholeAnswer: record<SponsoringSummary>({
        sponsoring_total_views: 'int',
        sponsoring_remaining_views: 'int',
        sponsoring_remaining_coins: 'text',
      }),
    },
    { call: `GET api/sponsoring/stats/${sponsored}/byCountry`, wholeAnswer: some(byCountry) },
    { call: `GET api/sponsoring/stats/${sponsored}/byGender`, wholeAnswer: some(byGender) },
    { call: `GET api/sponsoring/stats/${sponsored}/byBadge?badge_type=user_badge_food`, wholeAnswer: some(byBadge) },
    {
      call: 'GET api/stats/audience/byGender?audience_type=fans&periodicity=MONTH',
      wholeAnswer: { fields: { data: some(audience) } },
    },
    ...(Object.keys(COUNTS) as EngagementType[]).map((type): Case => ({
      call: `GET api/stats/engagement/byGender?type_engagement=${type}&audience_type=all&periodicity=ALL_TIME`,
      wholeAnswer: some(period(type)),
    })),
    { call: `GET ${report}`, wholeAnswer: some({ fields: { ...result, total_votes: 'int' } }) },
    { call: `GET api/opinions/${sond_id}/countries`, wholeAnswer: some(country) },
    { call: `GET ${report}/byCountry?country_id=${voted?.vote_country}`, wholeAnswer: some({ fields: result }) },
    { call: `GET ${report}/byCountry?country_id=undefined`, wholeAnswer: emptyList },
    { call: `GET ${report}/byGender?gender_name=F`, wholeAnswer: some({ fields: result }) },
    {
      call: `GET ${report}/byBadge?badge_type=user_badge_goal&badge_value=love`,
      wholeAnswer: some({ fields: result }),
    },
  ];
};

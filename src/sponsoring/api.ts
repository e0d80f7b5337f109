import { call } from '@/core/api/call';
import { isId, requireValid, validRows } from '@/core/api/checks';
import { segment } from '@/core/api/segment';
import { parseNumber } from '@/core/format/numbers';
import type { Country } from '@/core/records/app';
import type { BadgeFamily } from '@/core/records/profile';
import type {
  AudienceStatsAnswer,
  AudienceType,
  BadgeViews,
  CountryViews,
  EngagementPeriodRow,
  EngagementType,
  GenderCode,
  GenderViews,
  Periodicity,
  SponsoringRequest,
  SponsoringSummary,
  StatisticsDataset,
} from '@/core/records/sponsoring';

/** Spends coins, so it must not be sent twice: use `sponsoring` in `placeOrder.ts`. */
export const postSponsoring = (body: SponsoringRequest) => call('api/sponsoring', { method: 'POST', body });

/** Rejects a missing number: shown as 0 it would look like a result. */
const requireNumber = (value: number | string) => requireValid(parseNumber(value), Number.isFinite);

/** Validates a count in all rows. One missing count fails the load, since the percentages need all rows. */
function withValidCounts<Row>(rows: Row[], field: keyof Row): Row[] {
  return validRows(rows).map((row) => ({ ...row, [field]: Math.max(0, requireNumber(row[field] as number)) }));
}

const load = <Answer>(path: string) => call<Answer>(path, { withoutSuccessFlag: true });

export async function fetchSoponsoringReport(sond_id: number) {
  const summary = await load<SponsoringSummary>(`api/sponsoring/${segment(sond_id)}`);
  return {
    sponsoredViews: requireNumber(summary.sponsoring_total_views),
    // Negative if more views were delivered than bought.
    remainingViews: Math.max(0, requireNumber(summary.sponsoring_remaining_views)),
    remainingCoins: Math.max(0, Math.round(requireNumber(summary.sponsoring_remaining_coins))),
  };
}

async function loadViewsBy<Row extends { views_count: number }>(sond_id: number, by: string) {
  const rows: Row[] = await load<Row[]>(`api/sponsoring/stats/${segment(sond_id)}/${by}`);
  return withValidCounts(rows, 'views_count');
}

export const fetchSponsoringReportByCountry = (sond_id: number) => loadViewsBy<CountryViews>(sond_id, 'byCountry');

export const sponsoringReportByGender = (sond_id: number) => loadViewsBy<GenderViews>(sond_id, 'byGender');

export const sponsoringReportByBadge = (sond_id: number, family: BadgeFamily) =>
  loadViewsBy<BadgeViews>(sond_id, `byBadge?badge_type=${family}`);

export async function fetchAudienceStatsByGender(type: AudienceType, period: Periodicity) {
  const path = `api/stats/audience/byGender?audience_type=${type}&periodicity=${period}`;
  return withValidCounts((await load<AudienceStatsAnswer>(path)).data, 'users');
}

/** A count may be missing, for a period without any activity. */
export async function fetchEngagement(type: EngagementType, period: Periodicity) {
  const path = `api/stats/engagement/byGender?type_engagement=${type}&audience_type=all&periodicity=${period}`;
  return validRows(await load<EngagementPeriodRow[]>(path));
}

const pollResults = async (sond_id: number, filter = '') =>
  withValidCounts(await load<StatisticsDataset>(`api/stats/opinions/${segment(sond_id)}${filter}`), 'votes');

/** The results of all votes. Empty if there are no votes, since then there is no report. */
export async function chartOpinionAll(sond_id: number) {
  const results = await pollResults(sond_id);
  return Number(results[0]?.total_votes) === 0 ? [] : results;
}

/** The countries with votes. */
export const fetchCountryList = async (sond_id: number) =>
  validRows(await load<Country[]>(`api/opinions/${segment(sond_id)}/countries`), (row) => isId(row.ip_country_id));

export const fetchVoteByCountry = (sond_id: number, ip_country_id: number) =>
  pollResults(sond_id, `/byCountry?country_id=${ip_country_id}`);

export const chartOpinionByGender = (sond_id: number, gender: GenderCode) =>
  pollResults(sond_id, `/byGender?gender_name=${gender}`);

export const chartOpinionByBadge = (sond_id: number, family: BadgeFamily, value: string) =>
  pollResults(sond_id, `/byBadge?badge_type=${family}&badge_value=${value}`);

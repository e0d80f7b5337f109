/*
 * Lays out four pie sections for the poll named in the route, each of which requests its own
 * results by `sond_id`. The page is keyed by that id, so showing another poll remounts the
 * sections, and a country or badge chosen for the previous poll is not carried over.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import type { RouteParams } from '@/core/navigation/routes';
import { useText } from '@/i18n/i18n';
import { WhitePage } from '../charts/WhitePage';
import { BadgeChart, CountryChart, DataChart, GenderChart } from './pollCharts';

/** The results of the user's own poll, by country, gender and badge. */
export function OpinionStats() {
  const text = useText();
  const { sond_id, votes_count } = useRoute<RouteProp<RouteParams, 'OpinionStats'>>().params;
  return (
    <WhitePage key={sond_id} title={text('opinion:pollingReport')} separatorHeight={5}>
      <DataChart sond_id={sond_id} votesCount={votes_count} />
      <CountryChart sond_id={sond_id} />
      <GenderChart sond_id={sond_id} />
      <BadgeChart sond_id={sond_id} />
    </WhitePage>
  );
}

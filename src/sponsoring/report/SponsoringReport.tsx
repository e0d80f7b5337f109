/*
 * Loads the summary of one sponsoring and shows it as four counters above the breakdowns by
 * country, gender and badge. The breakdowns are mounted only after the summary request has
 * finished, so their own requests start after it. They do not depend on its success: if it fails,
 * `LoadFailed` takes the place of the counters and the breakdowns still appear.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Coin } from '@/core/coins/Coin';
import type { RouteParams } from '@/core/navigation/routes';
import { column, space } from '@/core/theme/size';
import { Loading } from '@/core/ui/Loading';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { fetchSoponsoringReport } from '../api';
import { LoadFailed } from '../charts/LoadFailed';
import { useCountWords } from '../useCountWords';
import { useChartData } from '../useChartData';
import { SponsoringReportBadge, SponsoringReportCountry, SponsoringReportGender } from './breakdowns';

/** The views that a sponsoring has brought, and the remaining views and coins. */
export function SponsoringReport() {
  const text = useText();
  const { sond_id, sond_views } = useRoute<RouteProp<RouteParams, 'SponsoringReport'>>().params;
  // `isFetched` decides between the loading text and the page, and `data` between the counters and
  // the failure message. Testing `data` alone would leave the loading text on the screen after a
  // failed request.
  const summary = useChartData(['sponsoring', sond_id], () => fetchSoponsoringReport(sond_id));
  return (
    <Screen title={text('opinion:sponsoringReport')}>
      {summary.isFetched ? (
        <ScrollView contentContainerStyle={styles.content}>
          <View style={styles.counters}>
            <Text role="heading" type="lead" weight="700" style={styles.heading}>
              {text('opinion:numberOfPeopleAffected')}
            </Text>
            {summary.data ? <Counters {...summary.data} allViews={sond_views} /> : <LoadFailed chart={summary} />}
          </View>
          <Separator />
          <SponsoringReportCountry sond_id={sond_id} />
          <SponsoringReportGender sond_id={sond_id} />
          <SponsoringReportBadge sond_id={sond_id} />
        </ScrollView>
      ) : (
        <Loading text={text('opinion:loading')} />
      )}
    </Screen>
  );
}

/**
 * Derived from what the request resolves to, because the summary is spread into `Counters`. If a
 * field is renamed in the API function, the type check points to this component.
 */
type CountersProps = Awaited<ReturnType<typeof fetchSoponsoringReport>> & { allViews: number };

/**
 * Shows organic views, sponsored views, remaining views and remaining budget. Only the organic
 * views are calculated: with 120 views in all and 50 sponsored ones, 70 are organic. With an older
 * total of 40, the difference of -10 is raised to 0, and a missing total gives NaN, which `|| 0`
 * also turns into 0.
 */
function Counters({ allViews, sponsoredViews, remainingViews, remainingCoins }: CountersProps) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { views } = useCountWords();
  // `allViews` comes from the opinion's card. It may be missing, or older than the report.
  const organic = Math.max(0, allViews - sponsoredViews) || 0;
  // The whole phrase is chosen by language, since French places the adjective after the noun and
  // English before it.
  const remaining = inLanguage(`${text('opinion:views')} restantes`, `remaining ${text('opinion:views')}`);
  return (
    <>
      <Counter label={text('opinion:organicViews')} count={organic} unit={views(organic)} />
      <Counter label={text('opinion:numberOfViews')} count={sponsoredViews} unit={views(sponsoredViews)} />
      <Counter label={text('opinion:remainingViews')} count={remainingViews} unit={remaining} />
      <Counter label={text('opinion:remainingBudget')} count={remainingCoins} unit="coins" icon={<Coin />} />
    </>
  );
}

/**
 * `accessible` joins the label, number and unit into one element, so a screen reader reads the row
 * as a whole.
 */
function Counter({ label, count, unit, icon }: { label: string; count: number; unit: string; icon?: ReactNode }) {
  return (
    <View accessible style={styles.counter}>
      <Text style={styles.label}>{label}:</Text>
      {icon}
      <Text style={styles.value}>
        <Text type="heading">{count}</Text> {unit}
      </Text>
    </View>
  );
}

/**
 * The labels have a fixed share of the width so that the numbers of all counters start at the same
 * position, unless an icon comes before them.
 */
const styles = StyleSheet.create({
  content: { ...column, paddingBottom: space.xxl },
  counters: { paddingHorizontal: space.screenEdge, paddingVertical: space.l, gap: space.m },
  heading: { textAlign: 'center' },
  counter: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  label: { width: '37%' },
  value: { flex: 1, lineHeight: space.xl },
});

/*
 * Shows who has seen a sponsored poll, as pie sections by country, gender and badge. Each section
 * makes its own request and gives `PieSection` a function that turns a row into a slice. Countries
 * and genders share `viewsSlice`, which calculates the percentage, while badge rows bring their
 * own. Only the badge section has a choice, the family, which selects both the request and the way
 * its slices are marked.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BadgeIcon } from '@/core/people/BadgeIcon';
import { badgeIcon, useBadgesOf } from '@/core/people/badges';
import { useCountryTranslation } from '@/core/people/countries';
import type { BadgeFamily } from '@/core/records/profile';
import type { BadgeViews } from '@/core/records/sponsoring';
import { wp } from '@/core/theme/size';
import { useInLanguage, useText } from '@/i18n/i18n';
import { fetchSponsoringReportByCountry, sponsoringReportByBadge, sponsoringReportByGender } from '../api';
import { PieSection } from '../charts/PieSection';
import { type ChartSlice, shareOf } from '../charts/slices';
import { DropDownFamily } from '../DropDownFamily';
import { useCountWords } from '../useCountWords';
import { useChartData } from '../useChartData';

type Props = { sond_id: number };

/** For countries and genders. Their rows contain the total, but no percentage. */
const viewsSlice = (name: string | null, views: { views_count: number; total_views: number }): ChartSlice => ({
  name: name ?? '',
  population: views.views_count,
  percent: shareOf(views.views_count, views.total_views),
});

export function SponsoringReportCountry({ sond_id }: Props) {
  const text = useText();
  const { views } = useCountWords();
  const translate = useCountryTranslation();
  // The third part of the key separates the breakdowns of one sponsoring: "country", "gender" or a
  // badge family. They must differ, because the rows behind them have different fields.
  const chart = useChartData(['sponsoring', sond_id, 'country'], () => fetchSponsoringReportByCountry(sond_id));
  return (
    <PieSection
      title={text('opinion:reportPerCountry')}
      chart={chart}
      sliceOf={(row) => viewsSlice(translate(row.country_name), row)}
      unit={views}
    />
  );
}

export function SponsoringReportGender({ sond_id }: Props) {
  const text = useText();
  const { views } = useCountWords();
  // The gender name comes from the row and is shown as received, whereas country names are
  // translated first.
  const chart = useChartData(['sponsoring', sond_id, 'gender'], () => sponsoringReportByGender(sond_id));
  return (
    <PieSection
      title={text('opinion:reportPerGender')}
      chart={chart}
      sliceOf={(row) => viewsSlice(row.gender, row)}
      unit={views}
    />
  );
}

/**
 * Stands for viewers without a badge. A null `badge_value` is replaced by it, so both forms get
 * the same name.
 */
const NO_BADGE = 'N/A';

/** Each colour badge is shown in its own colour, which is its `icon`, except white, which would be invisible. */
const colorOfBadge = (value: string) =>
  value === 'white' ? '#808080' : String(badgeIcon('user_badge_color', value) ?? '#222');

export function SponsoringReportBadge({ sond_id }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { views } = useCountWords();
  const badgesOf = useBadgesOf();
  // The family is part of the key below, so choosing another one requests its rows. No single
  // badge is chosen here, as the chart compares all badges of the family.
  const [family, setFamily] = useState<BadgeFamily>('user_badge_goal');
  const chart = useChartData(['sponsoring', sond_id, family], () => sponsoringReportByBadge(sond_id, family));

  // Finds the label of a badge in the current family. A value that is not in the list is shown as
  // it is, so its slice still has a name.
  const nameOf = (value: string) =>
    value === NO_BADGE
      ? inLanguage('sans badge', 'without badge')
      : (badgesOf(family).find((badge) => badge.value === value)?.label ?? value);

  // Marks a slice by colour for the colour family and by icon for the others. In the colour
  // family, "white" becomes grey, and a value for which `badgeIcon` returns nothing becomes
  // "#222".
  const sliceOf = ({ badge_value, views_count, pourcentage }: BadgeViews): ChartSlice => {
    const value = badge_value ?? NO_BADGE;
    const slice = { name: nameOf(value), population: views_count, percent: pourcentage };
    if (family === 'user_badge_color') return { ...slice, color: colorOfBadge(value) };
    const icon = (
      <View style={styles.badge}>
        <BadgeIcon family={family} value={value} size={20} />
      </View>
    );
    // Slices with an icon set no `color`, so the choice of colour is left to the chart.
    return { ...slice, icon };
  };

  return (
    <PieSection title={text('opinion:reportPerBadge')} chart={chart} sliceOf={sliceOf} unit={views}>
      <DropDownFamily family={family} setFamily={setFamily} />
    </PieSection>
  );
}

/**
 * A fixed width for the icon's box keeps the names beside the icons aligned.
 */
const styles = StyleSheet.create({ badge: { width: wp(20) } });

/*
 * Shows the sponsoring sheet and the charts with fixed numbers, so that their edge cases can be
 * compared on one page. The tables at the top drive it: an offer becomes a button that opens the
 * confirming sheet, a pie becomes named slices, and a line becomes one row per day. The line
 * charts sit on a white view inside the forced light theme, whatever theme the rest of the page
 * has.
 */
import { StyleSheet, View } from 'react-native';
import type { EngagementPeriodRow } from '@/core/records/sponsoring';
import { color } from '@/core/theme/color';
import { ForceLightTheme } from '@/core/theme/theme';
import { showToast } from '@/platform/dialogs';
import { PieChart } from '@/sponsoring/charts/PieChart';
import { DropDownFamily } from '@/sponsoring/DropDownFamily';
import { ActionSheetConfirmSponsoring } from '@/sponsoring/order/ActionSheetConfirmSponsoring';
import { EngagementChart } from '@/sponsoring/statistics/EngagementSection';
import { useCountWords } from '@/sponsoring/useCountWords';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

const [POLL_OF_AWA, SPONSORED_BY_AWA] = [1161, 1002];

/**
 * Title, poll id and number of views. The title is also the React key, so it has to be unique.
 */
const offers = [
  ['A sponsoring', POLL_OF_AWA, 3000],
  ['Too few coins', POLL_OF_AWA, 3_000_000],
  ['Sponsored already', SPONSORED_BY_AWA, 1000],
] as const;

const names = ['Royaume-Uni de Grande-Bretagne et d’Irlande du Nord', 'Côte d’Ivoire', 'Bénin', 'Togo'];
/**
 * The position of a value picks its name from `names`, so a pie can have at most four values. 'A
 * few' gives Royaume-Uni 2, Côte d’Ivoire 1 and Bénin 0.
 */
const pies = { 'A few': [2, 1, 0], 'Very many': [300_000, 120_500, 41_000, 3], One: [1], Zeros: [0, 0] };
const lines = {
  'A few': [0, 1, 3, 0, 2, 2, 1],
  'Very many': [1200, 48_000, 300_000, 210_000, 96_000, 3, 51_000],
  One: [3],
  Zeros: [0, 0, 0],
  None: [],
};

/**
 * Months count from 0, so 8 is September and index 0 is 1 September. It is midnight in the
 * device's time zone, which toISOString then writes in UTC.
 */
const day = (index: number) => new Date(2026, 8, 1 + index).toISOString();
/**
 * A row ends where the next one starts: index 6 runs from 7 to 8 September.
 */
const rowOf = (total_views: number, index: number): EngagementPeriodRow => ({
  date_debut_periode: day(index),
  date_fin_periode: day(index + 1),
  views: [{ total_views }],
});

export function Charts() {
  const { views } = useCountWords();
  return (
    <>
      <Section title="Choosing and confirming">
        <DropDownFamily family="user_badge_goal" setFamily={showToast} />
        {offers.map(([title, sond_id, count]) => (
          <OpenButton key={title} title={title}>
            {(open, close) => (
              <ActionSheetConfirmSponsoring
                open={open}
                onClose={close}
                sond_id={sond_id}
                views={count}
                confirm={close}
              />
            )}
          </OpenButton>
        ))}
      </Section>
      {Object.entries(pies).map(([title, values]) => (
        <Section key={title} title={`Pie: ${title}`}>
          <PieChart slices={values.map((population, index) => ({ name: names[index]!, population }))} unit={views} />
        </Section>
      ))}
      <ForceLightTheme>
        <View style={styles.white}>
          {Object.entries(lines).map(([title, values]) => (
            <Section key={title} title={`Line: ${title}`}>
              <EngagementChart type="views" period="WEEK" rows={values.map(rowOf)} />
            </Section>
          ))}
        </View>
      </ForceLightTheme>
    </>
  );
}

const styles = StyleSheet.create({ white: { backgroundColor: color.white } });

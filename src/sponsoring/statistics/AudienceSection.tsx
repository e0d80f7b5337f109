/*
 * Shows how many buddies and fans were gained, as a total, a bar for each gender and a pie chart.
 * The audience type and the period are kept in `AudienceSection` and form the key of a single
 * request, whose rows feed all three views. While new rows load, the total gives way to a spinner
 * and the other figures are dimmed. The pickers stay outside the error branch, so another choice
 * can still be made after a failure.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VoteBar } from '@/core/reactions/VoteBar';
import type { AudienceGenderRow, AudienceType, Periodicity } from '@/core/records/sponsoring';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { Spinner } from '@/core/ui/Spinner';
import { useTextScale } from '@/core/theme/textScale';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { fetchAudienceStatsByGender } from '../api';
import { ChartSection } from '../charts/ChartSection';
import { LoadFailed } from '../charts/LoadFailed';
import { PieChart } from '../charts/PieChart';
import { sumOf } from '../charts/geometry';
import { shareOf } from '../charts/slices';
import { useCountWords } from '../useCountWords';
import { pickerProps, useChartData } from '../useChartData';
import { AudiencePicker, PeriodPicker } from './pickers';

/** The buddies and fans that the user has gained in a period, by gender. */
export function AudienceSection() {
  const inLanguage = useInLanguage();
  const words = useCountWords();
  const [type, setType] = useState<AudienceType>('all');
  const [period, setPeriod] = useState<Periodicity>('ALL_TIME');
  const chart = useChartData(['audience', type, period], () => fetchAudienceStatsByGender(type, period));
  // Without data the rows are an empty list, so the calculations below still work: the total is
  // then 0 and the pie chart is left out.
  const { data: rows = [], isError, isFetching } = chart;
  // Each row repeats the total.
  const total = rows.find((row) => row.total_users > 0)?.total_users ?? sumOf(rows.map(({ users }) => users));
  // The pie chart's percentages are calculated from the total in each row. A row without a gender
  // gets an empty name.
  const slices = rows.map(({ gender, users, total_users }) => ({
    name: gender ?? '',
    population: users,
    percent: shareOf(users, total_users),
  }));

  return (
    <ChartSection title={inLanguage('Audience', 'Network')} isLoading={isFetching}>
      <View style={styles.pickers}>
        <AudiencePicker {...pickerProps(chart, type, setType)} style={styles.half} />
        <PeriodPicker {...pickerProps(chart, period, setPeriod)} style={styles.half} />
      </View>
      {isError ? (
        <LoadFailed chart={chart} />
      ) : (
        <>
          <View style={styles.overview}>
            <Total total={total} isLoading={isFetching} />
            <View style={[styles.genders, isFetching && styles.outdated]}>
              {rows.map((row, index) => (
                <GenderShare key={index} row={row} total={total} />
              ))}
            </View>
          </View>
          {slices.length > 0 && (
            <View style={isFetching && styles.outdated}>
              <PieChart slices={slices} unit={words.users} />
            </View>
          )}
        </>
      )}
    </ChartSection>
  );
}

/**
 * The tile with the total. The label's maximum width grows with the user's text size, and the tile
 * has only minimum dimensions, so it can grow with it. For example, a scale of 1.5 allows a label
 * 1.5 times as wide.
 */
function Total({ total, isLoading }: { total: number; isLoading: boolean }) {
  const text = useText();
  const scale = useTextScale();
  return (
    <View accessible style={styles.tile}>
      <Text weight="700" color={color.white} numberOfLines={3} style={{ maxWidth: TEXT_WIDTH * scale }}>
        {text('profilParam:networkAcquired')}
      </Text>
      <View style={styles.total}>
        <Icon name="user" size={16} color={color.white} />
        {isLoading ? (
          <Spinner size="small" color={color.white} />
        ) : (
          <Text type="heading" color={color.white}>
            {total}
          </Text>
        )}
      </View>
    </View>
  );
}

/**
 * The colours of the variation only; the bar keeps the primary colour in both cases.
 */
const [INCREASE_COLOR, DECREASE_COLOR] = ['#5bb450', 'red'];

/**
 * One gender's name, share and variation above a bar. The variation is optional, and its closing
 * bracket is a separate text because the arrow stands between the number and the bracket.
 */
function GenderShare({ row, total }: { row: AudienceGenderRow; total: number }) {
  const { gender, users, variation } = row;
  // The server's percentage comes first, and the share of the total is calculated only if it is
  // null or undefined. A percentage of 0 from the server is therefore kept. The bar needs a
  // fraction: 45 becomes 0.45, anything above 100 is limited to 1, and NaN becomes 0.
  const percent = row.pourcentage ?? shareOf(users, total) ?? 0;
  // A variation of -5 is red with an arrow down. A variation of 0 counts as an increase, so it is
  // green with an arrow up. If it is null, the comparison is false, but nothing is drawn.
  const isDecrease = variation < 0;
  const tint = isDecrease ? DECREASE_COLOR : INCREASE_COLOR;
  return (
    <View accessible style={styles.gender}>
      <View style={styles.text}>
        <Text numberOfLines={1}>{gender}</Text>
        <View style={styles.figures}>
          <Text type="label">{`${percent}% `}</Text>
          {variation != null && (
            <>
              <Text type="label" color={tint}>{`(${variation}%`}</Text>
              <Icon name={isDecrease ? 'arrow-down-left' : 'arrow-up-right'} size={13} color={tint} />
              <Text type="label" color={tint}>
                )
              </Text>
            </>
          )}
        </View>
      </View>
      <View style={styles.line}>
        <VoteBar progress={Math.min(1, percent / 100) || 0} tint={color.primary} />
      </View>
    </View>
  );
}

const TILE_SIZE = wp(100); // in points, not per cent
/**
 * The width left for text after the tile's padding on both sides. It must follow the `padding` of
 * `tile` below.
 */
const TEXT_WIDTH = TILE_SIZE - 2 * space.s;

/**
 * `outdated` dims figures that still belong to the previous choice. `genders` takes the width that
 * the tile leaves, and both pickers have equal halves of their row.
 */
const styles = StyleSheet.create({
  pickers: { flexDirection: 'row', gap: space.s },
  half: { flex: 1 },
  overview: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  tile: {
    minWidth: TILE_SIZE,
    minHeight: TILE_SIZE,
    justifyContent: 'space-between',
    padding: space.s,
    borderRadius: radius.card,
    backgroundColor: color.primary,
  },
  total: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.xs },
  genders: { flex: 1, gap: space.s },
  gender: { gap: space.xs },
  // If there is no space for the figures beside the name, they are below it.
  text: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.s,
  },
  figures: { flexDirection: 'row', alignItems: 'center' },
  line: { flexDirection: 'row' },
  outdated: { opacity: 0.35 },
});

import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Circle, Path, Svg } from '@/platform/svg';
import { sumOf, wedgesOf } from './geometry';
import { type ChartSlice, colorOf, shareOf } from './slices';

export type PieProps = {
  slices: ChartSlice[];
  /** The word after a count, such as "votes". */
  unit: (count: number) => string;
  /** Shown before the name of a slice. */
  separator?: string;
};

export const PIE_HEIGHT = wp(150);

/** In units of the view box, where 100 is the edge. The rest is for the border of the slices. */
const RADIUS = 99;

/** A pie chart and its legend. Screen readers only read the legend, which contains the same data. */
export function PieChart({ slices, unit, separator = '' }: PieProps) {
  const { colors, quiet, fill, line } = useTheme();
  const values = slices.map(({ population }) => population);
  const wedges = wedgesOf(values, RADIUS);
  return (
    <View style={styles.chart}>
      <View aria-hidden style={styles.pie}>
        <Svg width="100%" height="100%" viewBox="-100 -100 200 200">
          {/* Hidden by the slices, unless all counts are 0. */}
          <Circle r={RADIUS - 1} fill={fill} />
          {slices.map(
            (slice, index) =>
              wedges[index] && (
                <Path
                  key={index}
                  d={wedges[index]}
                  fill={colorOf(slice, index)}
                  stroke={color.white}
                  strokeWidth={1.5}
                  strokeLinejoin="round"
                />
              ),
          )}
        </Svg>
      </View>
      <View role="list" style={styles.legend}>
        {slices.map((slice, index) => {
          const { name, population, icon } = slice;
          const percent = slice.percent ?? shareOf(population, sumOf(values)) ?? 0;
          return (
            <View key={index} role="listitem" accessible style={styles.line}>
              {icon}
              <View style={[styles.disc, { backgroundColor: colorOf(slice, index), borderColor: line }]} />
              <View style={styles.text}>
                <Text color={quiet} style={styles.part}>
                  <Text weight="700" color={colors.primaryTextColor}>{`${percent}%`}</Text>
                  {` (${population} ${unit(population)})`}
                </Text>
                <Text numberOfLines={2} style={styles.part}>
                  {separator + name}
                </Text>
              </View>
            </View>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', gap: space.l },
  pie: { width: wp(120), height: PIE_HEIGHT },
  legend: { flex: 1, justifyContent: 'center', gap: space.s },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: space.xs },
  disc: { width: wp(15), height: wp(15), margin: wp(2.5), borderRadius: radius.round, borderWidth: 1 },
  // A name is beside its figures if there is space for all of it, otherwise below them.
  text: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xs },
  part: { maxWidth: '100%' },
});

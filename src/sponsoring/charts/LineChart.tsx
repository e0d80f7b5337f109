import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { radius, space, wp } from '@/core/theme/size';
import { Text } from '@/core/ui/Text';
import { Circle, Line, Polygon, Polyline, Svg } from '@/platform/svg';
import { ticksOf } from './geometry';

type Props = {
  name: string;
  /** One value per period, the earliest first. */
  values: number[];
  /** The dates below the chart, evenly spaced. */
  labels: string[];
  /** The accessibility label. */
  summary: string;
  color: string;
  lineWidth: number;
};

export const LINE_CHART_HEIGHT = wp(320);
/** The height of a label on the scale, enough for the largest text size. */
const SCALE_LABEL_HEIGHT = wp(24);
const AXES = 'rgb(30, 90, 140)';

/** A chart of one series, for a white background. */
export function LineChart({ name, values, labels, summary, color, lineWidth }: Props) {
  const [{ x: left, width, height }, setArea] = useState({ x: 0, width: 0, height: 0 });
  const ticks = ticksOf(values).reverse();
  const top = ticks[0]!.value;

  const y = (value: number) => SCALE_LABEL_HEIGHT / 2 + (height - SCALE_LABEL_HEIGHT) * (1 - value / top);
  const x = (index: number) => (width * (index + 0.5)) / values.length;
  const points = values.map((value, index) => `${x(index)},${y(value)}`).join(' ');

  return (
    <View accessible role="img" aria-label={summary} style={styles.chart}>
      <View style={styles.legend}>
        <View style={[styles.disc, { backgroundColor: color }]} />
        <Text type="label" color={AXES}>
          {name}
        </Text>
      </View>
      <View style={styles.plot}>
        <View style={styles.scale}>
          {ticks.map(({ value, label }) => (
            <View key={value} style={styles.scaleLabel}>
              <Text type="note" color={AXES}>
                {label}
              </Text>
            </View>
          ))}
        </View>
        <View style={styles.area} onLayout={({ nativeEvent }) => setArea(nativeEvent.layout)}>
          <Svg width={width} height={height} style={StyleSheet.absoluteFill}>
            {ticks.map(({ value }) => (
              <Line key={value} x2={width} y1={y(value)} y2={y(value)} stroke={AXES} opacity={value ? 0.15 : 0.6} />
            ))}
            {values.length > 1 && (
              <>
                <Polygon
                  points={`${x(0)},${y(0)} ${points} ${x(values.length - 1)},${y(0)}`}
                  fill={color}
                  opacity={0.1}
                />
                <Polyline points={points} fill="none" stroke={color} strokeWidth={lineWidth} strokeLinejoin="round" />
              </>
            )}
            {values.map((value, index) => (
              <Circle key={index} cx={x(index)} cy={y(value)} r={values.length > 1 ? 3 : 5} fill={color} />
            ))}
          </Svg>
        </View>
      </View>
      <View style={[styles.dates, { marginLeft: left }]}>
        {labels.map((label, index) => (
          <Text key={index} type="note" color={AXES} style={styles.date}>
            {label}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { minHeight: LINE_CHART_HEIGHT },
  legend: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  disc: { width: wp(12), height: wp(12), borderRadius: radius.round },
  plot: { flexGrow: 1, flexDirection: 'row', gap: space.s },
  scale: { justifyContent: 'space-between', alignItems: 'flex-end' },
  scaleLabel: { minHeight: SCALE_LABEL_HEIGHT, justifyContent: 'center' },
  area: { flex: 1 },
  dates: { flexDirection: 'row', justifyContent: 'space-between', gap: space.s },
  date: { flexShrink: 1 },
});

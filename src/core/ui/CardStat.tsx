import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { formatCash } from '../format/numbers';
import { radius, space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { CountBadge } from './CountBadge';
import { Text } from './Text';
import { Touch } from './Touch';

export type Figure = { count: number | string | undefined; label: string };

type Props = {
  title: string;
  icon: ReactNode;
  rows: [left: Figure, right: Figure][];
  /** The number of pending invitations, shown in red beside the title. */
  invitations?: number;
  onPress?: () => void;
};

/** A card with statistics of a profile or an agora. */
export function CardStat({ title, icon, rows, invitations = 0, onPress }: Props) {
  const inLanguage = useInLanguage();
  const { colors, accent, byTheme } = useTheme();
  const cardStyle = [styles.card, { backgroundColor: byTheme(colors.gray, '#222') }];
  const content = (
    <>
      <View style={styles.head}>
        {icon}
        <Text role="heading" type="heading" color={byTheme(colors.secondary, accent)} style={styles.title}>
          {title}
        </Text>
        <CountBadge count={invitations} max={Infinity} />
      </View>
      {rows.map((row) => (
        <View key={row[0].label} style={styles.row}>
          {row.map(({ count, label }, index) => (
            <Text key={index} numberOfLines={1} color={byTheme(colors.secondary, accent)} style={styles.figure}>
              <Text type="lead" weight="700" style={styles.count}>
                {formatCash(count) /* 1500 is "1.5K" */}
              </Text>{' '}
              {label}
            </Text>
          ))}
        </View>
      ))}
    </>
  );
  if (!onPress) return <View style={cardStyle}>{content}</View>;

  const waiting = invitations > 0 && inLanguage(`Invitations reçues : ${invitations}`, `Invitations: ${invitations}`);
  const figures = rows.flat().map(({ count, label }) => `${formatCash(count)} ${label}`);
  return (
    <Touch
      pressEffect="dim"
      aria-label={[title, waiting, ...figures].filter(Boolean).join(', ')}
      onPress={onPress}
      style={cardStyle}
    >
      {content}
    </Touch>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: space.m, paddingHorizontal: space.l, borderRadius: radius.card, gap: space.xs },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  title: { flexShrink: 1 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: space.l },
  figure: { flexShrink: 1 },
  count: { fontVariant: ['tabular-nums'] },
});

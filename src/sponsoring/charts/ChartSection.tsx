import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { space } from '@/core/theme/size';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';

type Props = { title: string; isLoading?: boolean; children: ReactNode };

export function ChartSection({ title, isLoading = false, children }: Props) {
  const { fontScale } = useWindowDimensions();
  return (
    <View role="group" aria-label={title} style={styles.section}>
      <View style={styles.head}>
        <Text role="heading" type="lead" weight="700" numberOfLines={fontScale > 1 ? 2 : 1} style={styles.title}>
          {title}
        </Text>
        {isLoading && <Spinner size="small" />}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { paddingHorizontal: space.screenEdge, paddingVertical: space.l, gap: space.m },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: space.xl },
  title: { flexShrink: 1 },
});

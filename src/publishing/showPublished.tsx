import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import type { BannerProps } from '@/core/ui/Banner';
import { showBanner } from '@/core/ui/showBanner';
import { Text } from '@/core/ui/Text';

const BELOW_HEADER = 85;

export const showPublished = (title: string) =>
  showBanner(title, '', { durationMs: 3500, top: BELOW_HEADER, Body: PublishedToast });

function PublishedToast({ title }: BannerProps) {
  return (
    <View style={styles.place}>
      <View role="alert" style={styles.toast}>
        <Text weight="500" color={color.white} style={styles.text}>
          {title}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: 'center', paddingHorizontal: space.screenEdge },
  toast: { padding: space.m, borderRadius: radius.control, backgroundColor: color.primary },
  text: { textAlign: 'center' },
});

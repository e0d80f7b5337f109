import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import type { KindIcon } from './kindIcons';

/**
 * Without an icon the space stays empty, so that the senders are aligned. Screen readers skip the icon: the wording of
 * the notification says the same.
 */
export function NotificationIcon({ kindIcon }: { kindIcon: KindIcon | null }) {
  return <View style={styles.place}>{kindIcon && <KindIconView kindIcon={kindIcon} />}</View>;
}

function KindIconView({ kindIcon }: { kindIcon: KindIcon }) {
  const { accent, highlight, byTheme } = useTheme();
  if ('picture' in kindIcon)
    return <Image accessibilityLabel="" source={kindIcon.picture} contentFit="contain" style={styles.picture} />;
  if ('emoji' in kindIcon)
    return (
      <Text type="title" aria-hidden>
        {kindIcon.emoji}
      </Text>
    );
  const { icon, size = 22, background } = kindIcon;
  // The blue colours have too little contrast on a dark background.
  const tints: Record<string, string> = {
    [color.primary]: accent,
    [color.info]: highlight,
    [color.secondary]: byTheme(color.secondary, color.white),
  };
  const element = <Icon {...icon} size={size} color={tints[kindIcon.color] ?? kindIcon.color} />;
  if (!background) return element;
  return (
    <View style={[styles.background, { backgroundColor: background.color, borderRadius: wp(background.radius) }]}>
      {element}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { width: wp(26), alignItems: 'center' },
  picture: { width: wp(24), height: wp(24) },
  background: { width: wp(24), height: wp(24), alignItems: 'center', justifyContent: 'center' },
});

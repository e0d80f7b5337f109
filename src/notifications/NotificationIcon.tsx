import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import type { KindIcon } from './kindIcons';

/** Without an icon the space stays empty, so that the senders are aligned. */
export function NotificationIcon({ sign }: { sign: KindIcon | null }) {
  return <View style={styles.place}>{sign && <Drawn sign={sign} />}</View>;
}

function Drawn({ sign }: { sign: KindIcon }) {
  const { accent, highlight, byTheme } = useTheme();
  if ('picture' in sign)
    return <Image accessibilityLabel="" source={sign.picture} contentFit="contain" style={styles.picture} />;
  if ('emoji' in sign)
    return (
      <Text type="title" aria-hidden>
        {sign.emoji}
      </Text>
    );
  const { icon, size = 22, ground } = sign;
  // The blue colours have too little contrast on a dark background.
  const tints: Record<string, string> = {
    [color.primary]: accent,
    [color.info]: highlight,
    [color.secondary]: byTheme(color.secondary, color.white),
  };
  const drawn = <Icon {...icon} size={size} color={tints[sign.color] ?? sign.color} />;
  if (!ground) return drawn;
  return (
    <View style={[styles.ground, { backgroundColor: ground.color, borderRadius: wp(ground.radius) }]}>{drawn}</View>
  );
}

const styles = StyleSheet.create({
  place: { width: wp(26), alignItems: 'center' },
  picture: { width: wp(24), height: wp(24) },
  ground: { width: wp(24), height: wp(24), alignItems: 'center', justifyContent: 'center' },
});

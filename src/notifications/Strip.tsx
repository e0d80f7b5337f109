import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import type { NotificationRecord } from '@/core/records/notifications';
import { useRenderText } from '@/core/text/useRenderText';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { RequestButtons } from './RequestButtons';
import { stripOf } from './strips';

type Props = {
  notification: NotificationRecord;
  /** Without it a press on the strip is one on the whole notification. */
  onPress?: () => void;
};

/** Under the sentence: what it is about, or the way there, and the answers to a request. */
export function Strip({ notification, onPress }: Props) {
  const text = useText();
  const { isLightMode, accent } = useTheme();
  const strip = stripOf(notification);
  const caption = useRenderText(strip?.caption);
  if (!strip) return null;
  const Ground = onPress ? Pressable : View;
  return (
    <Ground
      role={onPress && 'link'}
      onPress={onPress}
      style={[styles.strip, { backgroundColor: isLightMode ? '#0000000A' : '#FFFFFF14' }]}
    >
      {strip.picture !== undefined && <Picture address={strip.picture} />}
      <Text
        size={13}
        weight={strip.way ? '500' : '400'}
        color={strip.way && accent}
        numberOfLines={1}
        style={styles.text}
      >
        {strip.way ? text(strip.way) : caption}
      </Text>
      <RequestButtons notification={notification} />
    </Ground>
  );
}

function Picture({ address }: { address: string | null }) {
  const [broken, setBroken] = useState<string | null>(null);
  return (
    <Image
      source={address && address !== broken ? address : background_opinion}
      onError={() => setBroken(address)}
      contentFit="cover"
      accessible={false}
      style={styles.picture}
    />
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: wp(10),
    minHeight: 44,
    paddingHorizontal: wp(8),
    paddingVertical: wp(5),
    borderRadius: wp(10),
  },
  picture: { width: wp(40), height: wp(40), borderRadius: wp(6), backgroundColor: '#80808033' },
  text: { flex: 1 },
});
